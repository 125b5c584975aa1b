// The outside identity service inside a page. This file alone knows how it is spoken to; docs/identity-service.md.
import { Timer } from '@/core/async'
import { isObject } from '@/core/guards'
import { isForeignSecureAddress } from './isForeignSecureAddress'
import type { IdentityOptions } from '@/device/plugins'

export interface WebSdkOptions extends IdentityOptions {
  container: HTMLElement
  /** Names the frame for screen readers. */
  title: string
  stylesheetUrl: string
  onStatusChanged: () => void
  /** Takes the service off the page. */
  signal: AbortSignal
}

const startTimeout = 30_000

/** Resolves when the service has taken its token; rejects when it has no address or does not answer. */
export async function launchWebSdk(options: WebSdkOptions): Promise<void> {
  const { container, title, url, token, language, email, stylesheetUrl, isProdMode, signal } = options
  if (!isForeignSecureAddress(url)) throw new Error('The identity service has no usable address.')
  const { origin } = new URL(url)

  const frame = Object.assign(document.createElement('iframe'), { src: url, title, allow: 'camera; microphone' })
  const send = (message: object) => frame.contentWindow?.postMessage(message, origin)

  await new Promise<void>((resolve, reject) => {
    const timer = Timer.setTimeout(() => {
      remove()
      reject(new Error('The identity service does not answer.'))
    }, startTimeout)

    function hear({ source, origin: sender, data }: MessageEvent<unknown>) {
      if (source !== frame.contentWindow || sender !== origin || !isObject(data)) return
      if (data['type'] === 'ready') {
        Timer.clearTimeout(timer)
        send({ type: 'start', token, language, email, stylesheetUrl, isTestEnvironment: !isProdMode })
        resolve()
      } else if (data['type'] === 'token-expired') {
        void options.newAccessToken().then((renewed) => send({ type: 'token', token: renewed }))
      } else if (data['type'] === 'status-changed') {
        options.onStatusChanged()
      }
    }

    function remove() {
      Timer.clearTimeout(timer)
      window.removeEventListener('message', hear)
      frame.remove()
    }

    signal.addEventListener('abort', () => {
      remove()
      resolve()
    })
    window.addEventListener('message', hear)
    container.append(frame)
  })
}
