/** Values of `activeOrderFilter` in the URL of the account history: which option of the chosen filter opens. */
export enum ActiveOrderFilter {
  PENDING_BETS = '0.1',
  DEFAULT = '1',
}
