import { logger } from '@/core/logging'
import { watchSms } from '@/device/phone'
import { nextTick, shallowReadonly, shallowRef } from 'vue'

/** Fills a form in with the code of an incoming SMS, and submits it. The form takes `code` as its field's default. */
export function useCodeFromSms(submit: () => void) {
  const code = shallowRef('')
  /** A form reads its defaults once, so each code needs a new one. */
  const formKey = shallowRef(0)

  function rebuildWith(value: string) {
    code.value = value
    formKey.value += 1
  }

  async function awaitSms() {
    const received = await watchSms()
    if (!received) return
    rebuildWith(received)
    await nextTick()
    submit()
  }

  awaitSms().catch((error: unknown) => logger.error('The code of an SMS could not be filled in', error))

  return { code: shallowReadonly(code), formKey: shallowReadonly(formKey), emptyForm: () => rebuildWith('') }
}
