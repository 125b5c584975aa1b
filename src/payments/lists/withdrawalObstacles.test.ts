/*
 * Checks which title and route a verification gets from its type, its status and the purse check.
 */
import { expect, it } from 'vitest'
import { VerificationStatus, VerificationType } from '@/api'
import { RouteName } from '@/core/routing'
import { describeVerification } from './withdrawalObstacles'

const { FAILED, IN_PROCESS, RETRY } = VerificationStatus

// INTERNAL asks for documents even after FAILED, but not while IN_PROCESS. A missing status also
// falls back to the documents, and the purse check changes the title's key.
it.each([
  [VerificationType.INTERNAL, FAILED, false, 'DUV2_VERIFY_YOUR_IDENTITY', RouteName.SUPPORT],
  [
    VerificationType.INTERNAL,
    IN_PROCESS,
    false,
    'DUV2_PAYMENTS_VERIFY_IN_PROCESS_TITLE',
    RouteName.CUSTOMER_VERIFICATION,
  ],
  [null, FAILED, false, 'DUV2_PAYMENTS_VERIFY_FAILED_TITLE', RouteName.SUPPORT],
  [null, RETRY, true, 'DUV2_PAYMENTS_PURSE_CHECK_RETRY_TITLE', RouteName.CUSTOMER_VERIFICATION],
  [null, undefined, false, 'DUV2_VERIFY_YOUR_IDENTITY', RouteName.CUSTOMER_VERIFICATION],
])('explains a verification %s in the state %s', (type, status, isVerificationPurseCheck, title, routeName) => {
  const verification = { verificationType: type, verificationStatus: status, isVerificationPurseCheck }
  // Compares the title and the route alone; message, button and icon may differ unnoticed.
  expect(describeVerification(verification)).toMatchObject({ title, routeName })
})
