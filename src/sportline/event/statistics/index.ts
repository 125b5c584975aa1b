// What other pages share of the statistics. Components are taken by their files, from `widgets/` and `standings/`.
export { StatisticChartBarType } from './widgets/chartBar'
export { splitScore } from './widgets/splitScore'
