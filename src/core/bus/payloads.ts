/**
 * Types that rooms above own and that travel on the bus. The owner adds its type here, from its own folder, and every
 * sender and listener is checked from then on; until then the payload says `unknown`:
 *
 *     declare module '@/core/bus/payloads' {
 *       interface OwnedTypes { SlipListItem: SlipListItem }
 *     }
 */
export interface OwnedTypes {}

type Owned<Name extends string> = OwnedTypes extends Record<Name, infer Type> ? Type : unknown

export type NoDetails = Record<string, never>

/** Who locks the scrolling of the page. Locks are counted for each. */
export type ScrollLockReason = 'slip' | 'modal' | 'sidebar' | 'dropdown' | 'support'

export interface RunnerKey {
  event: number
  market: number
  runner: number
}

/** Receivers leave out the changes that they announced themselves. */
export interface RunnerChanges<Change> {
  events: readonly (RunnerKey & Change)[]
  source: 'line' | 'slip'
}

/** A runner that opened again has a status as well: null, which belongs to the owner's type. */
export type RunnerStatusChanges = RunnerChanges<{ marketStatus: Owned<'RunnerMarketStatus'> }>
export type RunnerOddsChanges = RunnerChanges<{ odds: number }>

export interface RunnerClick {
  event: MouseEvent
  item: Owned<'SlipListItem'>
}

export interface CatalogClick {
  event: MouseEvent
  payload: { sportId?: number; regionId?: number; leagueId?: number; eventId?: number }
}

export interface SlipWarning {
  type: Owned<'SlipModalWarningType'>
  caption?: string | undefined
  message?: string | undefined
}

export interface CaptchaRequest {
  captchaType: Owned<'CaptchaType'>
}
