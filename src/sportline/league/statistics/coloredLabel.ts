/**
 * Names the colour variants and sizes a statistic label can take.
 */
export enum StatisticColoredLabelType {
  TRANSPARENT = 'transparent',
  DEFAULT = 'default',
  HOME = 'home',
  AWAY = 'away',
}

export enum StatisticColoredLabelSize {
  DEFAULT = 'default',
  MEDIUM = 'medium',
}
