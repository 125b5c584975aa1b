export { getIconNameByPrefix, isIconNameValue, isOptionalIconNameValue } from './iconNames'
export { iconRegistry } from './iconRegistry'
export { loadIcons } from './loadIcons'
export type { TwoStateIndicatorConfig, VIconProps } from './VIconProps'
