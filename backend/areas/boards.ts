import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content, type Area, type Call } from '../area.ts'
import { backendFolder } from '../demo.ts'

const board = () =>
  new Content('text/html; charset=utf-8', readFileSync(join(backendFolder, 'widgets/board.html'), 'utf8'))

/** No provider stands behind this address, so the host page draws the local line itself. */
const configuration = ({ language }: Call) => ({
  productionUrl: '/local-board/',
  customLang: language,
  cssStyles: null,
})

/** The live-score and statistics pages. */
export default {
  queries: {
    'configContent.getSportRadarLiveScoreConfiguration': configuration,
    'configContent.getSportRadarStatisticsConfiguration': configuration,
  },
  routes: {
    'GET /iframe-widgets/sportradarLiveScore': board,
    'GET /iframe-widgets/sportradarStatistics': board,
  },
} satisfies Area
