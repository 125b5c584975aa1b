export {
  appEnvironment,
  buildTimeEnvironment,
  initEnvironment,
  isPrerendering,
  setEnvFlag,
  type AppEnvironment,
} from './appEnvironment'
export { envValueVariants, getEnvConstants } from './constants'
export { EnvKey } from './EnvKey'
export { getEnv, isInFrame } from './getEnv'
