export { prepareApp } from './prepareApp'
