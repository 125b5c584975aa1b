export type PaymentOutcome = 'success' | 'process' | 'error'

export interface DepositContext {
  appOrigin: string
  /** Where the payment begins; on the application's own origin it would else count as its end. */
  openedAddress: string
  /** The opened page is reached by a form, which may add its fields to the URL. */
  isOpenedByForm: boolean
  outcomePages: readonly { addressPrefix: string; outcome: 'success' | 'process' }[]
}

/** What a deposit's window tells by the page that it begins to load. */
export function findDepositOutcome(address: string, context: DepositContext): PaymentOutcome | undefined {
  const url = parse(address)
  if (!url) return undefined
  if (url.pathname.startsWith('/depositok')) return 'success'
  if (url.pathname.startsWith('/depositprocess')) return 'process'
  if (url.pathname.startsWith('/depositfail')) return 'error'

  const outcomePage = context.outcomePages.find(
    ({ addressPrefix }) => addressPrefix !== '' && address.startsWith(addressPrefix),
  )
  if (outcomePage) return outcomePage.outcome
  if (url.origin === context.appOrigin && !isOpenedPage(url, context)) return 'success'
  return url.searchParams.get('status') === 'APPROVED' ? 'success' : undefined
}

export function findWithdrawalOutcome(address: string): PaymentOutcome | undefined {
  const path = parse(address)?.pathname ?? ''
  if (path.startsWith('/withdrawalok')) return 'success'
  return path.startsWith('/withdrawals') ? 'error' : undefined
}

function isOpenedPage(url: URL, { openedAddress, isOpenedByForm }: DepositContext): boolean {
  const opened = parse(openedAddress)
  if (!opened || opened.origin !== url.origin || opened.pathname !== url.pathname) return false
  return isOpenedByForm || opened.search === url.search
}

function parse(address: string): URL | undefined {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}
