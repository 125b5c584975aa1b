export { ActiveOrderFilter } from './ActiveOrderFilter'
export {
  BaseRouteName,
  RegistrationRouteName,
  RouteName,
  TsupisAgreementRouteName,
  type BaseRouteNameType,
} from './routeNames'
export {
  createQueryParameters,
  QueryParameterGroup,
  QueryParameterName,
  useQueryParameters,
  type QueryParameterOptions,
} from './queryParameters'
