import { Deferred } from '@/core/async'
import { logger } from '@/core/logging'
import { getPhonePlugins } from '@/device/plugins'

const codeLength = 6

/**
 * The code of the next message for this application, or null where the phone can't watch for one.
 * Once the watch runs, a failure leaves the promise open: the customer types the code as before.
 */
export async function watchSms(): Promise<string | null> {
  try {
    const { smsRetriever } = getPhonePlugins()
    if (!smsRetriever) throw new Error('The phone watches for no messages.')
    const code = new Deferred<string>()
    await smsRetriever.startWatch(
      ({ type, message = '' }) => {
        if (type === 'SMS_RETRIEVER_DONE') code.resolve(message.replace(/\D/g, '').slice(0, codeLength))
      },
      (reason) => logger.warn('[SmsReceiver]: Failed to retrieve SMS', reason),
    )
    return await code.promise
  } catch (error) {
    logger.info('[SmsReceiver]:', error)
    return null
  }
}
