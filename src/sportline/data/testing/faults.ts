import { logger } from '@/core/logging'
import { vi } from 'vitest'
import { forgetReportedFaults } from '../wire/reportedFaults'

/** What is logged as an error from now on, as in an application that has not reported any fault of the line yet. */
export function watchLoggedErrors() {
  forgetReportedFaults()
  return vi.spyOn(logger, 'error').mockImplementation(() => {})
}
