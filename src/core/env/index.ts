export {
  appEnvironment,
  buildTimeEnvironment,
  initEnvironment,
  isPrerendering,
  setEnvFlag,
  type AppEnvironment,
  type EnvironmentStart,
} from './appEnvironment'
export { envValueVariants, getEnvConstants, type EnvConstants } from './constants'
export { EnvKey } from './EnvKey'
export { getEnv, isInFrame } from './getEnv'
