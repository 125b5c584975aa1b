/*
 * Registers the mishap tour for `slow`, with its 1,500 ms.
 */
import { tourUnder } from './mishapTour'

tourUnder('slow')
