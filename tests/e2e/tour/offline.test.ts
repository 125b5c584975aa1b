/*
 * Registers the `offline` turn: filtered stops 1, 6, 11 and so on, or all.
 */
import { tourUnder } from './mishapTour'

tourUnder('offline')
