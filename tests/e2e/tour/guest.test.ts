import { tourAs } from './tour'

tourAs(undefined)
