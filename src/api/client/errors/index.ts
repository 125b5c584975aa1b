export {
  ApiConnectionError,
  ApiError,
  ApiIpBlockedError,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  ApiTechnicalError,
} from './ApiError'
export { ApiErrorCode, GqlApiErrorCode, GqlApiServiceErrorCode } from './ApiErrorCode'
export {
  GqlApiAccessDeniedError,
  GqlApiBatchedError,
  GqlApiBatchSizeError,
  GqlApiCaptchaRequiredError,
  GqlApiG2svRequiredError,
  GqlApiHashingDisabledError,
  GqlApiResponseError,
  GqlApiServiceError,
  GqlApiServiceSuspendedError,
  GqlApiSubRequestError,
  GqlApiUnknownHashError,
  type GqlApiBatchedErrorOptions,
  type GqlBatch,
  type GqlErrorExtensions,
  type GqlSubRequest,
} from './GqlApiError'
export { isTransportError } from './isTransportError'
