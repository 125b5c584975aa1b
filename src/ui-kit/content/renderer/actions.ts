import { getAnalytics } from '@/core/app/composables'
import { cmsUtils } from './cmsUtils'
import { parseLiterals } from './values'

/** What a text can ask of the screen that shows it. */
const relayEvents = [
  'open-faq',
  'click-link',
  'close',
  'loyalty-block-click',
  'click',
  'restore-password-phone-check-go-to-email',
  'registration-phone-check-go-to-email-registration',
  'registration-phone-check-go-to-phone-check-by-sms',
  'restore-password-phone-check-go-to-phone-check-by-sms',
] as const
export type RelayEvent = (typeof relayEvents)[number]

/** Gets the payload of the event that it answers. */
export type MarkupAction = (relay: (event: RelayEvent, payload: unknown) => void, payload: unknown) => void

const functions = new Map<string, (...texts: string[]) => void>([
  ['$cmsUtils.phoneCall', cmsUtils.phoneCall],
  ['$cmsUtils.toggleBlocksVisibility', cmsUtils.toggleBlocksVisibility],
  ['$cmsUtils.toggleSelectorClass', cmsUtils.toggleSelectorClass],
  [
    '$ymUtils.phoneCall',
    () => getAnalytics().push('zOpenSupportPage', { supportDetails: { callSupport: { clickPhoneNumber: true } } }),
  ],
])

function parseCall(name: string, source: string): MarkupAction | undefined {
  if (name === '$emit') {
    const event = /^\s*'([\w-]+)'\s*(?:,\s*\$event\s*)?$/.exec(source)?.[1]
    const relayed = relayEvents.find((known) => known === event)
    return relayed && ((relay, payload) => relay(relayed, payload))
  }
  const run = functions.get(name)
  const literals = parseLiterals(source)
  return run && literals && (() => run(...literals.map(String)))
}

/** The calls of an action in their order; undefined when one of them is none that texts are offered. */
export function parseActions(source: string): MarkupAction[] | undefined {
  const actions: MarkupAction[] = []
  const call = /\s*([$\w.]+)\(((?:'[^']*'|[^'()])*)\)\s*(?:;|$)/y
  const text = source.trimEnd()
  while (call.lastIndex < text.length) {
    const [, name = '', literals = ''] = call.exec(text) ?? []
    const action = parseCall(name, literals)
    if (!action) return undefined
    actions.push(action)
  }
  return actions
}
