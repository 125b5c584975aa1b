/*
 * Decides at run time whether an unknown value is a navigation icon, a menu entry or a whole
 * configuration. The check of a configuration hands its lists to the check of entries, which calls
 * itself for children, so one bad entry at any depth refuses the whole.
 */
import {
  arrayOfGuard,
  enumValueGuard,
  isArrayOf,
  isArrayOfStrings,
  isBoolean,
  isNumber,
  isObject,
  isOptionalBoolean,
  isOptionalIconNameValue,
  isOptionalNumber,
  isOptionalString,
  isRecordOf,
  isString,
  isStringOrNull,
  isUndefined,
  isValidObjectStrict,
} from '@/core/guards'
import { NavigationConfigId } from './NavigationConfigId'
import type { NavigationConfig, NavigationIcon, NavigationItem } from './NavigationItem'

export const isNavigationConfigId = enumValueGuard(NavigationConfigId)

/**
 * A bare string passes whatever it says; in the object form the name must be a known icon, though
 * it may be left out.
 */
export function isNavigationIcon(value: unknown): value is NavigationIcon {
  return isString(value) || isValidObjectStrict(value, { name: [isOptionalIconNameValue], size: [isString] })
}

const isCdnPicture = (value: unknown) =>
  isString(value) ||
  isValidObjectStrict(value, { src: [isString], width: [isOptionalString], height: [isOptionalString] })

export function isNavigationItem(value: unknown): value is NavigationItem {
  // A value passes when one of the guards in its field's list accepts it. Fields that are not
  // listed are refused, so a new field of `NavigationItem` has to be added here too.
  return isValidObjectStrict(value, {
    id: [isString],
    routeName: [isOptionalString],
    url: [isOptionalString],
    caption: [isOptionalString],
    label: [isOptionalString],
    icon: [isUndefined, isNavigationIcon],
    iconSrc: [isOptionalString],
    iconCdn: [isUndefined, isCdnPicture],
    children: [isUndefined, arrayOfGuard(isNavigationItem)],
    props: [isUndefined, (props: unknown) => isRecordOf([isNumber, isString, isBoolean], props)],
    asModal: [isOptionalBoolean],
    isActive: [isOptionalBoolean],
    badge: [isOptionalString],
    progress: [isOptionalNumber],
    suffixText: [isOptionalString],
    suffix: [
      isUndefined,
      (suffix: unknown) => isValidObjectStrict(suffix, { component: [isString], label: [isString] }),
    ],
    done: [isOptionalBoolean],
    parentId: [isUndefined, isStringOrNull],
    type: [isOptionalString],
    navigatedFrom: [isUndefined, isArrayOfStrings],
  })
}

export function isNavigationConfig(value: unknown): value is NavigationConfig {
  // A record without entries passes, while an unknown id fails even if its list is in order.
  return (
    isObject(value) &&
    Object.entries(value).every(([id, items]) => isNavigationConfigId(id) && isArrayOf(isNavigationItem, items))
  )
}
