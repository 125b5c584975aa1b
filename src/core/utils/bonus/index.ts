export { BonusPlaceholderType, formatBonusText } from './formatBonusText'
