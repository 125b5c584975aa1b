/*
 * Registers the cold tour without a login, so no session is posted.
 */
import { tourAs } from './coldTour'

tourAs(undefined)
