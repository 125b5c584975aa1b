// What other pages share of the statistics. Components are taken by their files, from `statistics/`.
export { StatisticChartBarType } from './statistics/widgets/chartBar'
export { splitScore } from './statistics/widgets/splitScore'
