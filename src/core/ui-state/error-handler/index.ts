export { useGlobalErrorHandler } from './useGlobalErrorHandler'
