/*
 * Decides what the video verification screen shows for a status and what its buttons do. It works
 * without state: the situation and the translate function go in, a card comes out. Buttons are
 * first described together with their action; a helper then splits them, so the view gets only
 * what it draws and the screen's logic gets the action names. Dates, the nearness of the meeting
 * and the right to change its time are worked out by the caller.
 */
import { VideoVerificationStatus as Status } from '@/api'
import { DateTime } from '@/core/utils/date'
import type { VButtonProps } from '@/ui-kit/base/VButtonProps'
import type { VJumbotronProps } from '@/ui-kit/base/VJumbotronProps'
import { ButtonKind, IconKind, IconName } from '@/ui-kit/enums'

export interface CardProps {
  jumbotron?: VJumbotronProps | undefined
  /** May have a place for the time. */
  text?: string | undefined
  time?: string | undefined
  cmsKey?: string | undefined
  hintText?: string | undefined
  isTimeChangeAvailable?: boolean | undefined
  isCentered?: boolean | undefined
  /** The moment to which the card counts down. */
  timeEnd?: number | undefined
  buttonFirst?: VButtonProps | undefined
  buttonSecond?: VButtonProps | undefined
}

export type CardAction = 'back' | 'support' | 'choose-time' | 'change-time' | 'refuse' | 'start-call'

/**
 * The props are for drawing, while first and second name what the two buttons do. Without a second
 * button, second is undefined.
 */
export interface VideoCard {
  props: CardProps
  first: CardAction
  second: CardAction | undefined
}

export interface VideoSituation {
  status: Status | null
  expiration: number | null
  isTimeChangeAvailable: boolean
  isMeetingNear: boolean
  meeting: { date: string; time: string }
}

type Translate = (key: string, parameters?: Record<string, string>) => string
type Button = VButtonProps & { action: CardAction }

/**
 * Takes the action off the first button, so it does not reach the view. Of the second button only
 * the label goes into the props: support becomes { label } there and 'support' in second.
 */
function card(props: CardProps, { action, ...buttonFirst }: Button, second?: Button): VideoCard {
  const buttonSecond = second && { label: second.label }
  return { props: { ...props, buttonFirst, buttonSecond }, first: action, second: second?.action }
}

/** What the screen of video verification shows for a status, and what its buttons do. */
export function getVideoCard(situation: VideoSituation, $t: Translate): VideoCard {
  const { status, expiration, isTimeChangeAvailable, isMeetingNear, meeting } = situation
  // The card leaves out a countdown with undefined, whereas the situation uses null.
  const timeEnd = expiration ?? undefined

  const close: Button = { label: $t('DUV2_CLOSE'), action: 'back' }
  const quietClose: Button = { ...close, kind: ButtonKind.BASE_OPACITY }
  const chooseTime: Button = { label: $t('DUV2_VV_BUTTON_SELECT_TIME'), action: 'choose-time' }
  const refuse: Button = { label: $t('DUV2_BONUSES_REFUSE_BUTTON'), action: 'refuse' }
  // Offered only when the time can no longer be changed. Otherwise it is undefined, and a card
  // that passes it on as its second button has just one.
  const support: Button | undefined = isTimeChangeAvailable
    ? undefined
    : { label: $t('DUV2_SUPPORT'), action: 'support' }

  const checked = (heading: string, text?: string) => ({
    icon: IconName.CHECK_OUTLINE,
    heading: $t(heading),
    text: text && $t(text),
  })
  // The icon has to follow the spread, or the check mark from checked would win.
  const alert = (heading: string, text?: string) => ({
    ...checked(heading, text),
    icon: IconName.INFO_OUTLINE,
    iconKind: IconKind.ALERT,
  })
  // Shared by two statuses: a check that was not passed, and a missed meeting that cannot be
  // moved.
  const notPassed = { jumbotron: alert('DUV2_VV_TITLE_NOT_PASSED'), cmsKey: 'DUV2_VV_TEXT_NOT_PASSED' }

  switch (status) {
    case Status.INVITED: {
      const hintText = $t('DUV2_VV_HINT_INVITED', { date: new DateTime(expiration ?? 0).toFullDate() })
      const jumbotron = { heading: $t('DUV2_VV_TITLE_INVITED') }
      return card({ jumbotron, text: $t('DUV2_VV_TEXT_INVITED'), hintText, timeEnd }, chooseTime, refuse)
    }
    case Status.NO_ANSWER: {
      const jumbotron = checked('DUV2_VV_TITLE_NO_ANSWER', 'DUV2_VV_TEXT_NO_ANSWER')
      return card({ jumbotron, hintText: $t('DUV2_VV_HINT_NO_ANSWER'), timeEnd }, chooseTime, refuse)
    }
    case Status.SCHEDULED: {
      // The meeting's date and time are the parameters of the translated text, so the names of
      // these fields must match its placeholders.
      const booked = { isCentered: true, isTimeChangeAvailable, time: $t('DUV2_VV_SCHEDULED_DATE_TIME', meeting) }
      // Until the meeting is near there is no way into the call: the buttons are close and, if the
      // time is fixed, support. Once it is near, joining comes first and close second.
      if (!isMeetingNear) {
        const jumbotron = checked('DUV2_VV_TITLE_SCHEDULED')
        return card({ ...booked, jumbotron, text: $t('DUV2_VV_TEXT_SCHEDULED') }, quietClose, support)
      }
      const jumbotron = checked('DUV2_VV_TITLE_SCHEDULED_SOON')
      const join: Button = { label: $t('DUV2_VV_TITLE_SCHEDULED_BTN'), action: 'start-call' }
      return card({ ...booked, jumbotron, text: $t('DUV2_VV_TEXT_SCHEDULED_SOON') }, join, close)
    }
    case Status.ON_REVIEW: {
      const jumbotron = { icon: IconName.CLIPBOARD_CHECK, heading: $t('DUV2_VV_TITLE_ON_REVIEW') }
      return card({ isCentered: true, jumbotron, cmsKey: 'DUV2_VV_TEXT_ON_REVIEW' }, quietClose)
    }
    case Status.PASSED:
      return card({ isCentered: true, jumbotron: checked('DUV2_VV_TITLE_PASSED', 'DUV2_VV_TEXT_PASSED') }, quietClose)
    case Status.NOT_PASSED:
      return card(notPassed, quietClose, support)
    // Both statuses share one card, with support only when the time cannot be changed.
    case Status.IGNORED:
    case Status.ACCEPT_IGNORE: {
      const jumbotron = alert('DUV2_VV_TITLE_IGNORED')
      return card({ isCentered: true, jumbotron, cmsKey: 'DUV2_VV_TEXT_IGNORED' }, close, support)
    }
    case Status.MISSED: {
      // A missed meeting counts as not passed once no other time can be chosen. This card has no
      // countdown.
      if (!isTimeChangeAvailable) return card(notPassed, close, support)
      const jumbotron = alert('DUV2_VV_TITLE_MISSED', 'DUV2_VV_TEXT_MISSED')
      // Same label as for a first booking, but 'change-time' goes straight to the choice of slots,
      // while 'choose-time' loads them and checks that there are some.
      return card({ jumbotron, timeEnd }, { ...chooseTime, action: 'change-time' }, refuse)
    }
    case Status.REFUSED:
    case Status.ACCEPT_REFUSAL: {
      const jumbotron = checked('DUV2_VV_TITLE_REFUSED')
      return card({ isCentered: true, jumbotron, cmsKey: 'DUV2_VV_TEXT_REFUSED' }, quietClose)
    }
    // Reached with null, when no status is known, and with statuses not listed above. The card is
    // empty but still offers a way out.
    default:
      return card({}, quietClose)
  }
}
