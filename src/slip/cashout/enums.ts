export enum BetCashOutMode {
  DEFAULT = 'default',
  ERROR = 'error',
  PENDING = 'pending',
  SUCCESS = 'success',
}

/** The kind of a sold bet, as the analytics count it. */
export enum BetCashOutBetType {
  SINGLE = 'single',
  MULTI = 'multi',
}
