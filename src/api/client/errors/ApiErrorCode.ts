import { ErrorCode } from '@/core/errors'

/** Codes of the API layer. Codes of answers are new objects, so compare them by `equals`, never by identity. */
export class ApiErrorCode extends ErrorCode {
  static readonly API_UNEXPECTED_ERROR = new ApiErrorCode('UNEXPECTED_ERROR')
  static readonly API_TECHNICAL_ERROR = new ApiErrorCode('TECHNICAL_ERROR')
  static readonly API_SERVICE_UNAVAILABLE_ERROR_503 = new ApiErrorCode('SERVICE_UNAVAILABLE_ERROR_503')
  static readonly API_CONNECTION_ERROR = new ApiErrorCode('CONNECTION_ERROR')
  static readonly API_REQUEST_ABORTED_ERROR = new ApiErrorCode('REQUEST_ABORTED')
  static readonly API_IP_BLOCKED_ERROR = new ApiErrorCode('IP_BLOCKED')
  static readonly API_EVENT_MISSING_ERROR = new ApiErrorCode('MISSING')
  static readonly API_URL_NOT_FOUND = new ApiErrorCode('API_URL_NOT_FOUND')
  static readonly API_UNKNOWN_HASH = new ApiErrorCode('UNKNOWN_REQUEST_HASH')
  static readonly API_REQUEST_HASHING_IS_DISABLED = new ApiErrorCode('REQUEST_HASHING_IS_DISABLED')
  static readonly API_ACCESS_DENIED = new ApiErrorCode('ACCESS_DENIED')
}

/** Codes of GraphQL exchanges. */
export class GqlApiErrorCode extends ApiErrorCode {}

/** Codes that single operations answer; the constants are the service's classifications. */
export class GqlApiServiceErrorCode extends GqlApiErrorCode {
  static readonly GQL_API_SERVICE_INVALID_SYNTAX = new GqlApiServiceErrorCode('InvalidSyntax')
  static readonly GQL_API_SERVICE_VALIDATION_ERROR = new GqlApiServiceErrorCode('ValidationError')
  static readonly GQL_API_SERVICE_DATA_FETCHING_EXCEPTION = new GqlApiServiceErrorCode('DataFetchingException')
  static readonly GQL_API_SERVICE_OPERATION_NOT_SUPPORTED = new GqlApiServiceErrorCode('OperationNotSupported')
  static readonly GQL_API_SERVICE_EXECUTION_ABORTED = new GqlApiServiceErrorCode('ExecutionAborted')
}
