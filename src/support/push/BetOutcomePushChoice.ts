/** Which settled bets the customer wants to hear about. */
export enum BetOutcomePushChoice {
  ALL = 'all',
  WIN_ONLY = 'winOnly',
  /** Not now; only the page that offers these pushes knows it. */
  POSTPONE = 'postpone',
}
