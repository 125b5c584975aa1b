/*
 * Registers the mishap tour for `nulls`, with one mishap per operation not needed whole.
 */
import { tourUnder } from './mishapTour'

tourUnder('nulls')
