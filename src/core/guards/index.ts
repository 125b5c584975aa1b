export * from './builders'
export * from './iconNames'
export * from './objects'
export * from './plain'
