/*
 * Holds one frozen set of icon settings for all event rows and hands out that same set on each
 * call.
 */
import { Color, IconDirection, IconName, IconSize } from '@/ui-kit/enums'

/**
 * `Object.freeze` reaches one level deep, so each nested record is frozen by itself. Building the
 * records per call would give each row new objects, which Vue takes for changed props.
 */
const icons = Object.freeze({
  activeFavoriteIcon: Object.freeze({ name: IconName.STAR }),
  activeFavoriteIconColor: Color.BRAND_DEFAULT,
  inactiveFavoriteIcon: Object.freeze({ name: IconName.STAR_OUTLINE }),
  preferenceMoreMarketsIconActive: Object.freeze({ direction: IconDirection.RIGHT, size: IconSize.SIZE_16 }),
  preferenceMoreMarketsIconDisabled: Object.freeze({ direction: IconDirection.RIGHT, size: IconSize.SIZE_16 }),
  preferenceEmptyLogoIcon: Object.freeze({ size: IconSize.SIZE_16 }),
  preferenceHasStream: Object.freeze({ name: IconName.STREAM, size: IconSize.SIZE_12 }),
  closeExtendedEventIcon: Object.freeze({ name: IconName.CROSS, size: IconSize.SIZE_16 }),
  lockIconProperties: Object.freeze({ name: IconName.LOCK, size: IconSize.SIZE_12 }),
  goToDetailsChevronProperties: Object.freeze({ direction: IconDirection.EAST, size: IconSize.SIZE_16 }),
})

/** The icons of an event row. All rows share the records, so handing one on never redraws anything. */
export const useSportEventListItemIcons = () => icons
