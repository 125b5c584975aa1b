export { isReportingWhitelistedError } from './isReportingWhitelistedError'
