import { sleep } from '@/core/async'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { openInSystemBrowser, OUTSIDE_DEPOSIT_KEY } from '@/device/links'
import { getNativeAppConfig, type BrowserWindow } from '@/device/plugins'
import { toPhoneAddress } from './handOver'
import { openWatchedWindow } from './openWatchedWindow'
import { findDepositOutcome, findWithdrawalOutcome, type PaymentOutcome } from './paymentOutcome'

export interface WithdrawalWindowOptions {
  url: string
  onSuccess(): void
  onError(): void
  onClose(): void
  /** A page whose form "paymentsRedirectForm" leads to the provider; opened in place of `url`. */
  redirectHtmlDocument?: string | undefined
}

export interface DepositWindowOptions extends WithdrawalWindowOptions {
  onProcess(): void
  /** The provider's page may open a bank's application. */
  isDeepLinksAllowed?: boolean | undefined
}

/** Resolves when the window is open; the callbacks tell what became of it, one of them once. */
export async function makeDeposit(options: DepositWindowOptions): Promise<void> {
  const { url, redirectHtmlDocument } = options
  const { paymentOutcomePages } = getNativeAppConfig()
  if (!redirectHtmlDocument && isBankAppAddress(url)) {
    leaveForBankApp(url)
    return
  }
  openPaymentWindow(options, (address) =>
    findDepositOutcome(address, {
      appOrigin: getNativeAppConfig().appOrigin,
      openedAddress: url,
      isOpenedByForm: Boolean(redirectHtmlDocument),
      outcomePages: paymentOutcomePages,
    }),
  )
}

export async function makeWithdrawal(options: WithdrawalWindowOptions): Promise<void> {
  openPaymentWindow({ ...options, onProcess: options.onError }, findWithdrawalOutcome)
}

/** The customer may come back by a link of the bank's. */
function leaveForBankApp(address: string): void {
  openInSystemBrowser(address)
  localStorageManager.setItem(OUTSIDE_DEPOSIT_KEY, String(Date.now()))
}

function openPaymentWindow(
  options: DepositWindowOptions,
  findOutcome: (address: string) => PaymentOutcome | undefined,
): void {
  const { url, redirectHtmlDocument, isDeepLinksAllowed = false } = options
  const refusedByPhone = new Set<string>()
  let isOpen = true
  let awaitsDocument = Boolean(redirectHtmlDocument)
  let hasShownPage = false

  const end = (report: () => void) => {
    if (!isOpen) return
    isOpen = false
    watched.close()
    report()
  }
  const reports = { success: options.onSuccess, process: options.onProcess, error: options.onError }

  const watched = openWatchedWindow(redirectHtmlDocument ? 'about:blank' : url, {
    onStart(address) {
      const outcome = findOutcome(address)
      if (outcome) {
        end(() => reports[outcome]())
        return
      }
      const phoneAddress = isDeepLinksAllowed ? toPhoneAddress(address) : undefined
      if (phoneAddress === undefined) return
      try {
        leaveForBankApp(phoneAddress)
        end(options.onClose)
      } catch (error) {
        // No such application: the customer may pick another way on the page.
        refusedByPhone.add(address)
        logger.warn('[Payments] No application for a link of the provider', error)
      }
    },
    onStop(address) {
      if (address !== 'about:blank') hasShownPage = true
      if (awaitsDocument && redirectHtmlDocument) {
        awaitsDocument = false
        submitRedirectForm(watched.page, redirectHtmlDocument, () => isOpen).catch((error: unknown) => {
          logger.error('[Payments] Failed to leave for the provider', error)
          end(options.onError)
        })
      } else if (isDeepLinksAllowed) {
        watched.page.runScript(keepLinksInWindow).catch(() => {
          // A page that can't be changed opens its links elsewhere; the payment goes on.
        })
      }
    },
    onError(address) {
      if (refusedByPhone.has(address)) return
      // Once the customer could act at the provider, the money may be on its way: a second payment would be one too many.
      end(hasShownPage ? options.onProcess : options.onError)
    },
    onExit() {
      isOpen = false
      options.onClose()
    },
  })
}

const keepLinksInWindow = `document.querySelectorAll('[target="_blank"]').forEach((link) => link.removeAttribute('target'))`

const redirectFormName = 'paymentsRedirectForm'
/** Time for the document to take its place in the page. */
const submitDelay = 500

async function submitRedirectForm(page: BrowserWindow, html: string, isWanted: () => boolean): Promise<void> {
  // As a JSON string the document is data; pasted into the code, a quotation mark of the provider would end it.
  if (!page.submitForm) await page.runScript(`document.body.innerHTML = ${JSON.stringify(html)}`)
  await sleep(submitDelay)
  if (!isWanted()) return
  if (page.submitForm) page.submitForm(html, redirectFormName)
  // A field named "submit" would hide the form's own function.
  else await page.runScript(`HTMLFormElement.prototype.submit.call(document.forms['${redirectFormName}'])`)
}

/** A deposit may go straight to a bank's application. No window opens then, and nothing is reported. */
export function isBankAppAddress(address: string): boolean {
  return getNativeAppConfig()
    .deepLinks.allowedSchemes.split(',')
    .map((scheme) => scheme.trim())
    .some((scheme) => scheme !== '' && address.startsWith(`${scheme}:`))
}
