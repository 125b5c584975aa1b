/*
 * Checks which screen the verification page picks for a customer's record, and when it goes back
 * instead. Records go through the customer store while the router is a pair of spies, so the tests
 * see the page's own watchers at work.
 */
import { VerificationStatus, VerificationType, VideoVerificationStatus, type CustomerData } from '@/api'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { onPage } from '@/core/app/testing/onPage'
import { useCustomerDataStore } from '@/customer/session'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { useVerificationPage } from './useVerificationPage'

const { INTERNAL, CUSTOMER_VERIFICATION_SERVICE: SERVICE, VIDEO_VERIFICATION_SERVICE: VIDEO } = VerificationType
const { STARTED, RETRY, SUCCESS } = VerificationStatus
const invited = { latestRequestedVerificationType: VIDEO, videoVerificationStatus: VideoVerificationStatus.INVITED }

useBackendInTests()
// With the feature off no record would count as video, and the video rows would fail.
beforeEach(() => void vi.spyOn(useSiteConfigStore(), 'isVideoVerificationFeatureEnabled', 'get').mockReturnValue(true))

async function receive(record: Partial<CustomerData>) {
  useCustomerDataStore().setCustomerData(record as CustomerData)
  // The page's watchers run after the change, so calls to the router show up only then.
  await nextTick()
}

function openPage() {
  const router = { back: vi.fn(), replace: vi.fn() }
  const { screen } = onPage(useVerificationPage, router).used
  return { router, shown: () => screen.value }
}

// A missing video status is none of the excluded ones and so still gives video, while PENDING is
// excluded and leaves nothing to offer.
it.each<[Partial<CustomerData>, string | undefined]>([
  [{ verificationStatus: RETRY }, 'service'],
  [{ verificationType: INTERNAL, verificationStatus: STARTED }, 'documents'],
  [{ showVerification: true }, 'documents'],
  [{ ...invited, verificationStatus: STARTED }, 'video'],
  [{ latestRequestedVerificationType: VIDEO }, 'video'],
  [{ ...invited, videoVerificationStatus: VideoVerificationStatus.PENDING }, undefined],
  [{ verificationStatus: SUCCESS }, undefined],
])('waits for the record %j, then shows %s', async (record, screen) => {
  const { router, shown } = openPage()
  expect(shown()).toBeUndefined()
  await receive(record)
  expect(shown()).toBe(screen)
  expect(router.back).toHaveBeenCalledTimes(screen ? 0 : 1)
})

it.each([
  { record: invited, next: 'video' },
  { record: {}, next: undefined },
])('shows the service for one visit when a payment forces it, and then $next', async ({ record, next }) => {
  await receive(record)
  // Must come before the page opens, which takes the forced type during its setup and clears it.
  useCustomerDataStore().setForcedVerificationType(SERVICE)
  const { router, shown } = openPage()
  await receive({ ...record, verificationStatus: STARTED })
  expect(shown()).toBe('service')
  expect(router.back).not.toHaveBeenCalled()

  await receive(record)
  // A second visit finds no forced type, so the record alone decides.
  expect(openPage().shown()).toBe(next)
})
