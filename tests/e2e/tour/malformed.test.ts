/*
 * Registers the `malformed` turn: filtered stops 3, 8, 13 and so on, or all under `npm run tour`.
 */
import { tourUnder } from './mishapTour'

tourUnder('malformed')
