export {
  BaseRouteName,
  RegistrationRouteName,
  RouteName,
  TsupisAgreementRouteName,
  type BaseRouteNameType,
} from './routeNames'
