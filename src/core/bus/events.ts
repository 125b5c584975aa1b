/*
 * Declares the events of the bus as typed objects held in static fields. At run time an event is
 * no more than its key; the payload type exists for the compiler, which `PayloadOf` reads back so
 * that a handler is checked against the events it is registered for. `AppBusEvent` inherits the
 * fields of `BusEvent` and adds its own, so both classes give the same object for a shared name.
 * The imports are types only and load nothing.
 */
import type { RouteLocationRaw } from 'vue-router'
import type {
  CaptchaRequest,
  CatalogClick,
  NoDetails,
  RunnerClick,
  RunnerKey,
  RunnerOddsChanges,
  RunnerStatusChanges,
  ScrollLockReason,
  SlipWarning,
} from './payloads'

/** The name of an event, with the type of what travels with it. Two names with one key are one event. */
export class BusEvent<Payload = unknown> {
  // Exists for the compiler only: it ties the payload's type to the name.
  declare protected readonly payload: Payload

  /**
   * Nothing here refuses a key that is already taken. The bus tests compare each key with the name
   * of its field, which catches a copied line whose string was left unchanged.
   */
  constructor(readonly key: string) {}

  /**
   * Lets an event stand in a template string or a log line as its key instead of "[object
   * Object]".
   */
  toString(): string {
    return this.key
  }

  /** All stores that refresh themselves do it now. */
  static readonly SYNC_STORE_STATE = new BusEvent<{ silent?: boolean }>('SYNC_STORE_STATE')
  /**
   * `NoDetails` allows an object without entries only, so a sender cannot slip in data that
   * listeners would not know about.
   */
  static readonly USER_LOGIN = new BusEvent<NoDetails>('USER_LOGIN')
  static readonly UPDATE_USER_BONUS_DATA = new BusEvent<NoDetails>('UPDATE_USER_BONUS_DATA')
  /** Points or money have moved, or may have: the account history is out of date. */
  static readonly ACCOUNT_HISTORY_CHANGED = new BusEvent<NoDetails>('ACCOUNT_HISTORY_CHANGED')
  static readonly USER_LOGOUT = new BusEvent<NoDetails>('USER_LOGOUT')
  /** The customer left the PIN page without passing it: whatever waited for the PIN must not go out later. */
  static readonly PIN_CHECK_ABANDONED = new BusEvent<NoDetails>('PIN_CHECK_ABANDONED')
  static readonly EXTEND_SPORT_LIST_EVENT = new BusEvent<NoDetails>('EXTEND_SPORT_LIST_EVENT')

  /**
   * The three numbers together tell how far the end is: with a scrollHeight of 2000, an
   * offsetHeight of 800 and a scrollTop of 1200, nothing is left below.
   */
  static readonly LAYOUT_CONTENT_SCROLL = new BusEvent<{
    scrollTop: number
    offsetHeight: number
    scrollHeight: number
  }>('LAYOUT_CONTENT_SCROLL')
  static readonly LAYOUT_CONTENT_SET_SCROLL = new BusEvent<{ scrollTop: number; smooth?: boolean }>(
    'LAYOUT_CONTENT_SET_SCROLL',
  )
  /**
   * With optional fields only, this may be emitted without a payload; a listener then receives an
   * empty object.
   */
  static readonly LAYOUT_CONTENT_SCROLL_TOP = new BusEvent<{ smooth?: boolean }>('LAYOUT_CONTENT_SCROLL_TOP')
  static readonly MODAL_CONTENT_SCROLL_TOP = new BusEvent<NoDetails>('MODAL_CONTENT_SCROLL_TOP')
  static readonly MODAL_CONTENT_SCROLL = new BusEvent<{ offset: number }>('MODAL_CONTENT_SCROLL')
  /**
   * Belongs together with the ENABLE event by its reason. Locks are counted for each reason, so
   * one taken for 'modal' has to be released for 'modal' and not for 'slip'.
   */
  static readonly LAYOUT_CONTENT_SCROLL_DISABLE = new BusEvent<{ reason: ScrollLockReason }>(
    'LAYOUT_CONTENT_SCROLL_DISABLE',
  )
  static readonly LAYOUT_CONTENT_SCROLL_ENABLE = new BusEvent<{ reason: ScrollLockReason }>(
    'LAYOUT_CONTENT_SCROLL_ENABLE',
  )

  /**
   * The explicit `undefined` lets a sender pass on an id that it may not have, even where the
   * compiler tells a missing field from an undefined one.
   */
  static readonly OPEN_CHAT = new BusEvent<{ betId?: string | undefined }>('OPEN_CHAT')
  static readonly SIDE_MENU_TOGGLE = new BusEvent<NoDetails>('SIDE_MENU_TOGGLE')
  static readonly SIDE_MENU_SOFT_CLOSE = new BusEvent<NoDetails>('SIDE_MENU_SOFT_CLOSE')

  /**
   * This event and the next carry a `source`. A listener that also sends them has to compare it,
   * or it would react to its own announcement.
   */
  static readonly SPORT_EVENTS_STATUS_CHANGED = new BusEvent<RunnerStatusChanges>('SPORT_EVENTS_STATUS_CHANGED')
  static readonly SPORT_EVENTS_RUNNERS_CHANGED = new BusEvent<RunnerOddsChanges>('SPORT_EVENTS_RUNNERS_CHANGED')
  static readonly NEW_BET_HAS_BEEN_PLACED = new BusEvent<NoDetails>('NEW_BET_HAS_BEEN_PLACED')
  static readonly SHOW_SLIP_MODAL_WARNING = new BusEvent<SlipWarning>('SHOW_SLIP_MODAL_WARNING')
  /**
   * Carries the live mouse event. A running bus delivers within `emit`, so a listener can still
   * prevent the default action if the sender emits from its own click handler.
   */
  static readonly RUNNER_CLICK = new BusEvent<RunnerClick>('RUNNER_CLICK')
  /**
   * A runner is identified by event, market and runner together. Compare the three numbers, since
   * two key objects with equal content are not `===`.
   */
  static readonly SLIP_SELECTION_CHANGE = new BusEvent<{ selected: readonly RunnerKey[] }>('SLIP_SELECTION_CHANGE')
  static readonly SLIP_ENTRY_DELETE_CLICK = new BusEvent<NoDetails>('SLIP_ENTRY_DELETE_CLICK')

  /** By how much the window became smaller. */
  static readonly WINDOW_RESIZE = new BusEvent<{ deltaX: number; deltaY: number }>('WINDOW_RESIZE')
  static readonly SHOW_CREDIT_CARDS_WIDGET = new BusEvent<{ show: boolean }>('SHOW_CREDIT_CARDS_WIDGET')
  /**
   * Anything can be thrown, so listeners have to narrow the value before they read from it.
   */
  static readonly API_ERROR = new BusEvent<{ error: unknown }>('API_ERROR')
  static readonly SELECTED_COUNTRY_CODE = new BusEvent<{ code: string }>('SELECTED_COUNTRY_CODE')
  static readonly CUSTOM_EVENT = new BusEvent<{ name: string }>('CUSTOM_EVENT')

  static readonly CAPTCHA_VERIFICATION = new BusEvent<CaptchaRequest>('CAPTCHA_VERIFICATION')
  static readonly CAPTCHA_SERVICE_ERROR = new BusEvent<{ error: unknown }>('CAPTCHA_SERVICE_ERROR')
  static readonly CAPTCHA_CHALLENGE_IS_CLOSED = new BusEvent<NoDetails>('CAPTCHA_CHALLENGE_IS_CLOSED')

  static readonly CATALOG_CLICK = new BusEvent<CatalogClick>('CATALOG_CLICK')
  static readonly NATIVE_SYNC_APP_UPDATE_SETTINGS = new BusEvent<NoDetails>('NATIVE_SYNC_APP_UPDATE_SETTINGS')
  static readonly SCROLL_TO_ELEMENT_ID = new BusEvent<{
    id: string
    inModal?: boolean
    smooth?: boolean
    fromCmsContent?: boolean
  }>('SCROLL_TO_ELEMENT_ID')
  static readonly CHANGE_PHONE_NUMBER = new BusEvent<NoDetails>('CHANGE_PHONE_NUMBER')
  static readonly REDIRECT = new BusEvent<{ to: RouteLocationRaw; replace?: boolean }>('REDIRECT')
  static readonly WINDOW_VISIBILITY_CHANGED = new BusEvent<{ isVisible: boolean }>('WINDOW_VISIBILITY_CHANGED')

  static readonly DEPOSIT_BONUS_WIDGET_OPEN_LIST = new BusEvent<NoDetails>('DEPOSIT_BONUS_WIDGET_OPEN_LIST')
  static readonly DEPOSIT_BONUS_WIDGET_SELECTED = new BusEvent<{ campaignId: number }>('DEPOSIT_BONUS_WIDGET_SELECTED')
  static readonly UPDATE_FAST_SUM_INPUT = new BusEvent<{ value: number; isBonusChange?: boolean }>(
    'UPDATE_FAST_SUM_INPUT',
  )
  static readonly SHOW_SPORT_EVENT_SUBSCRIPTION = new BusEvent<{ isHistoryDetail: boolean }>(
    'SHOW_SPORT_EVENT_SUBSCRIPTION',
  )
}

/** Features take the names of their events from here. */
export class AppBusEvent<Payload = unknown> extends BusEvent<Payload> {
  static readonly MODAL_SCROLL_TO_ELEMENT = new AppBusEvent<NoDetails>('MODAL_SCROLL_TO_ELEMENT')
  /**
   * Both fields accept null and objects that refer back to themselves, so code that handles this
   * payload cannot count on turning it into JSON.
   */
  static readonly QA_SCROLLBAR_SCROLL_TO = new AppBusEvent<{ scrollbar: unknown; el: unknown }>(
    'QA_SCROLLBAR_SCROLL_TO',
  )
}

/**
 * Spreads over a union: for a list of two events the handler's payload is either of the two types,
 * and it must narrow before it reads a field that only one has. The inference works through the
 * declared `payload` field; without it the type parameter would be unused and the answer
 * `unknown`.
 */
export type PayloadOf<Event extends BusEvent> = Event extends BusEvent<infer Payload> ? Payload : never
