export { Color as IconColor } from './Color'
