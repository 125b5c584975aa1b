/*
 * Registers the mishap tour for `http503`, which names no single operation.
 */
import { tourUnder } from './mishapTour'

tourUnder('http503')
