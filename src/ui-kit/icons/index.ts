export { iconRegistry } from './iconRegistry'
export { loadIcons } from './loadIcons'
export type { TwoStateIndicatorConfig, VIconProps } from './VIconProps'
