// The frame imports this file too. The build leaves out every module of which nothing is used.
export { getHomeModule, useHomeModule, type HomeContext } from './home.module'

export * from './wire/enums'
export * from './wire/statistics'
export type * from './wire/types'

export * from './records/enums'
export * from './records/RegionFamily'
export * from './records/SportFamily'
export * from './records/sportTables'
export type * from './records/types'

export * from './tree/share'
export type * from './tree/types'

export * from './links/pageLinks'
