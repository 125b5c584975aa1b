export {
  BonusPlaceholderType,
  formatBonusText,
  type BonusPlaceholder,
  type BonusText,
  type BonusTextWords,
} from './formatBonusText'
