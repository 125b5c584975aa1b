import { JsonUtils } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { AppError, isWhitelistedError } from '@/core/errors'
import { logger } from '@/core/logging'
import type { App, ComponentPublicInstance } from 'vue'

/** Failures that nobody caught: those with a code of ours reach the customer, the others only the log. */
const isForCustomer = (value: unknown): value is AppError =>
  value instanceof AppError ||
  // Plug-ins of the phone fail with a string as their code. A browser's own exceptions carry numbers and are not for customers.
  (typeof value === 'object' &&
    value !== null &&
    !(value instanceof DOMException) &&
    typeof (value as { code?: unknown }).code === 'string' &&
    (value as { name?: unknown }).name !== 'FirebaseError')

function describe(reason: unknown): string {
  if (reason instanceof AppError) return `reason AE: ${JsonUtils.stringify(reason)}`
  if (reason instanceof Error) {
    const { message, name } = reason
    const { arguments: given, type } = reason as { arguments?: unknown; type?: unknown }
    return `reason E: ${JsonUtils.stringify({ message, arguments: given, type, name })}`
  }
  return `reason: ${JsonUtils.stringify(reason)}`
}

export function handleRejection(event: PromiseRejectionEvent): void {
  const { reason } = event as { reason: unknown }
  if (isWhitelistedError(reason)) return event.preventDefault()
  if (isForCustomer(reason)) {
    useEventsBus().emit(AppBusEvent.API_ERROR, { error: reason })
    return event.preventDefault()
  }
  const { timeStamp, isTrusted, target } = event
  const about = JsonUtils.stringify({ timeStamp, isTrusted, isRootTarget: target === window })
  logger.error({
    message: `Unhandled Promise Rejection: ${[`event: ${about}`, describe(reason)].join(';')}`,
    stacktrace: (reason instanceof Error && reason.stack) || new Error('Unhandled').stack || 'Unknown stack',
  })
  return undefined
}

const componentLine = (component: ComponentPublicInstance | null) => {
  const name = component?.$options.name ?? component?.$options.__name
  return name ? ` [Component]: ${name}` : ''
}

export function installErrorHandlers(app: App): void {
  app.config.errorHandler = (error, component, information) => {
    if (isForCustomer(error)) return useEventsBus().emit(AppBusEvent.API_ERROR, { error })
    if (isWhitelistedError(error)) return undefined
    const { message, stack = '' } = error instanceof Error ? error : { message: '' }
    const text = message || JsonUtils.stringify(error)
    logger.error({
      message: `[Global Error Handler]: Error in ${information}: ${text}${componentLine(component)}`,
      stacktrace: stack,
    })
    return undefined
  }
  app.config.warnHandler = (text, component, trace) => {
    logger.warn({ message: `[Global Warning Handler]: ${text}${componentLine(component)}`, stacktrace: trace })
  }
}
