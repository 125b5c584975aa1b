/**
 * Two named sizes, each with a lowercase word as its value.
 */
export enum PieTimerSize {
  SMALL = 'small',
  DEFAULT = 'default',
}
