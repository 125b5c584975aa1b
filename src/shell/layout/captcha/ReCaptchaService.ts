import { Deferred } from '@/core/async'
import { convertToBaseError } from '@/core/errors'
import { isFunction, isObject } from '@/core/guards'
import { logger } from '@/core/logging'
import { CaptchaServiceError, type ReCaptchaSize, type ReCaptchaTheme } from '@/customer/session'
import { isChallengeVisible } from './challengeFrames'

export interface ReCaptchaParameters {
  sitekey: string
  size: ReCaptchaSize
  theme: ReCaptchaTheme | undefined
  callback: (token: string) => void
  'expired-callback': () => void
  'error-callback': (error?: unknown) => void
}

/** What the provider's script leaves in the page. */
interface Provider {
  render: (element: Element, parameters: ReCaptchaParameters) => number
  reset: (widgetId?: number) => void
  execute: (widgetId?: number) => unknown
  getResponse: (widgetId?: number) => string
}

/** The script calls this global function when it can be used. */
export const loadedCallbackName = 'reCaptchaApiLoadedCallback'

const log = logger.createNamespace('ReCaptchaService')

/** The provider's script, which the page loads once, and its widgets. */
export class ReCaptchaService {
  private static instance: ReCaptchaService | undefined
  private loading = new Deferred()

  static getInstance(): ReCaptchaService {
    return (ReCaptchaService.instance ??= new ReCaptchaService())
  }

  constructor(private readonly options: { scriptId: string } = { scriptId: 'ReCaptchaService' }) {
    Object.assign(window, { [loadedCallbackName]: () => this.loading.resolve() })
  }

  async tryLoadRecaptchaScript(address: string, attempts = 3): Promise<void> {
    if (document.getElementById(this.options.scriptId)) {
      log.info('ReCAPTCHA script has already been loaded')
      return this.wait()
    }
    try {
      await Promise.race([this.wait(), this.addScript(address)])
    } catch (error) {
      if (attempts > 1) return this.tryLoadRecaptchaScript(address, attempts - 1)
      log.error('Maximum attempts of captcha load were reached.')
      throw error
    }
  }

  /** Fails when the script does not load. That it has loaded, it says itself. */
  private addScript(address: string): Promise<never> {
    return new Promise((_, reject) => {
      const script = document.createElement('script')
      Object.assign(script, { id: this.options.scriptId, async: true, defer: true, src: address })
      script.addEventListener('error', () => {
        script.remove()
        reject(new CaptchaServiceError())
      })
      document.head.append(script)
    })
  }

  wait(): Promise<void> {
    return this.loading.promise
  }

  /** Calls back with the id by which the widget is known from then on. */
  async render(element: Element, parameters: ReCaptchaParameters, callback: (widgetId: number) => void): Promise<void> {
    const widgetId = await this.call('render', (provider) => provider.render(element, parameters))
    if (widgetId !== null) callback(widgetId)
  }

  // Without an id the provider would mean the first widget of the page, which belongs to an earlier dialog.
  reset(widgetId?: number): Promise<void | null> {
    return this.call('reset', (provider) => provider.reset(widgetId))
  }

  execute(widgetId?: number): Promise<unknown> {
    return this.call('execute', (provider) => provider.execute(widgetId))
  }

  getResponse(widgetId?: number): Promise<string | null> {
    return this.call('getResponse', (provider) => provider.getResponse(widgetId))
  }

  /** Its failures end here: a captcha that does not work must not break the form that asked for it. */
  private async call<Result>(name: keyof Provider, run: (provider: Provider) => Result): Promise<Result | null> {
    try {
      await this.wait()
      const provider = findProvider()
      if (!isFunction(provider?.[name])) throw new Error(`ReCAPTCHA instance doesn't have ${name} method`)
      return await run(provider)
    } catch (error) {
      logger.error(convertToBaseError(error, 'ReCaptcha execution error occurred'))
      return null
    }
  }

  checkRecaptchaLoad(): boolean {
    if (findProvider()) {
      this.loading.resolve()
      return true
    }
    log.warn('ReCAPTCHA has not been loaded')
    return false
  }

  isChallengeVisible(): boolean {
    return isChallengeVisible()
  }
}

function findProvider(): Provider | undefined {
  const { grecaptcha } = window as { grecaptcha?: unknown }
  return isObject(grecaptcha) && isFunction(grecaptcha['render']) ? (grecaptcha as unknown as Provider) : undefined
}
