import { ApiConnectionError } from '@/api/client'
import type { Component } from 'vue'
import ConnectionError from './ConnectionError.vue'
import ServiceUnavailableError from './ServiceUnavailableError.vue'

/** The page that takes the place of the whole application for this failure. */
export const getAppErrorComponent = (error: Error): Component =>
  error instanceof ApiConnectionError ? ConnectionError : ServiceUnavailableError
