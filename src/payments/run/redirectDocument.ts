export interface Redirect {
  redirectUrl: string
  redirectMethod: string | null
  redirectCharset: string
  /** Null when the provider's address is simply opened. */
  redirectFormParams: Readonly<Record<string, unknown>> | null
}

/** The payment window is a page of its own, without the application's theme. */
const spinnerStyle = `
.lds-dual-ring { width: 30px; height: 30px; margin: 30px auto 0 }
.lds-dual-ring::after {
  content: ""; display: block; width: 24px; height: 24px; margin: 8px; opacity: 0.5;
  border: 3px solid; border-color: #fff transparent; border-radius: 50%;
  animation: lds-dual-ring 1.2s linear infinite;
}
@keyframes lds-dual-ring { to { transform: rotate(360deg) } }`

function element(tag: string, attributes: Record<string, string>, children: readonly (Node | string)[] = []): Element {
  const made = document.createElement(tag)
  for (const [name, value] of Object.entries(attributes)) made.setAttribute(name, value)
  made.append(...children)
  return made
}

const toText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value ?? undefined) || '')

/** The page whose form takes the fields to the provider. Built of elements, so that no value can break out of it. */
export function buildRedirectDocument(redirect: Redirect): string {
  const { redirectUrl, redirectMethod, redirectCharset, redirectFormParams } = redirect
  if (!redirectFormParams) return ''
  const form = element(
    'form',
    {
      'accept-charset': redirectCharset,
      action: redirectUrl,
      method: redirectMethod?.toUpperCase() === 'GET' ? 'GET' : 'POST',
      name: 'paymentsRedirectForm',
    },
    Object.entries(redirectFormParams).map(([name, value]) =>
      element('input', { type: 'hidden', name, value: toText(value) }),
    ),
  )
  const body = element('div', { id: 'redirectForm' }, [element('div', { class: 'lds-dual-ring' }), form])
  return element('style', {}, [spinnerStyle]).outerHTML + body.outerHTML
}
