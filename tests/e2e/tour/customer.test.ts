/*
 * Registers the cold tour of all stops, logged in as `customer`.
 */
import { customer } from './addresses'
import { tourAs } from './coldTour'

tourAs(customer)
