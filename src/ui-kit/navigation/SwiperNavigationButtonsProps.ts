import type { ButtonKind } from '../enums'

export interface SwiperNavigationButtonsProps {
  isRounded?: boolean | undefined
  isPreviousAllowed?: boolean | undefined
  isNextAllowed?: boolean | undefined
  /** Draws buttons of the kit in place of the carousel's own. */
  buttonKind?: ButtonKind | undefined
}
