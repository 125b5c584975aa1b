export { getHomeModule, useHomeModule, type HomeContext } from './home.module'
