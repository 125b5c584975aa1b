import { noop } from '@/core/async'
import { logger } from '@/core/logging'
import { getPhonePlugins, inTime, type PushData } from '@/device/plugins'
import { findPushPath, text } from './pushPath'

export interface Push {
  /** A path inside the application, or "". */
  url: string
  isClick: boolean
  /** The push has brought the application to the foreground. */
  isBackground: boolean
  message: string
}

type PushHandler = (push: Push) => void
type TokenHandler = (token: string) => void
type Messaging = NonNullable<ReturnType<typeof getPhonePlugins>['messaging']>

let heardPlugin: Messaging | undefined
let handlePush: PushHandler | undefined
let handleToken: TokenHandler | undefined
/** Pushes that came before anybody could handle them: one of them may have started the application. */
let waiting: (() => Push)[] = []

/** Hears the plug-in from now on, once however often it is called. */
export function receivePushes(): void {
  const { messaging } = getPhonePlugins()
  if (!messaging || messaging === heardPlugin) return
  heardPlugin = messaging
  messaging.on('message', (data) => handle(data, { isClick: false, isBackground: false }))
  messaging.on('click', (data) => handle(data, { isClick: true, isBackground: false }))
  messaging.on('background', (data) => handle(data, { isClick: true, isBackground: true }))
  messaging.on('token', (token) => {
    if (typeof token === 'string') handleToken?.(token)
  })
}

/** True when a push that nobody has handled yet may have started the application. */
export const isPushWaiting = (): boolean => waiting.length > 0

/** Forgets the plug-in and all handlers; for tests, which share this module. */
export function resetPushes(): void {
  heardPlugin = undefined
  handlePush = undefined
  handleToken = undefined
  waiting = []
}

/** Takes the place of an earlier handler, and gets what has come before. A tap needs no permission and no token. */
export function providePushHandler(onPush: PushHandler): void {
  handlePush = onPush
  receivePushes()
  const early = waiting
  waiting = []
  for (const read of early) onPush(read())
}

/** Takes the place of earlier handlers. Gives the device's current token, "" when there is none yet. */
export async function registerFirebaseMessaging(onPush: PushHandler, onTokenRefresh: TokenHandler): Promise<string> {
  handleToken = onTokenRefresh
  providePushHandler(onPush)
  const asking = (async () => (await getPhonePlugins().messaging?.getToken()) ?? '')()
  try {
    return await inTime(asking)
  } catch (error) {
    logger.warn('[PushNotifications]: Failed to get the token', error)
    // The messaging service may take long, as after an installation. Its answer then counts as a new token.
    asking.then((token) => handleToken?.(token), noop)
    return ''
  }
}

function handle(data: PushData | string, way: { isClick: boolean; isBackground: boolean }): void {
  if (typeof data === 'string') return
  // The application's own domains may become known only while it starts.
  const read = () => ({ url: findPushPath(data, Date.now()), ...way, message: text(data['message']) })
  if (handlePush) handlePush(read())
  else waiting.push(read)
}
