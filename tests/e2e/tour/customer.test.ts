import { customer } from './addresses'
import { tourAs } from './tour'

tourAs(customer)
