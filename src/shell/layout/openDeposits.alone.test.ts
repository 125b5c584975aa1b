/*
 * Makes the first import of the deposits router fail and lets the resolver put a working mock in
 * its place, so the call succeeds only if the loader imports again.
 */
import { provideChunkErrorResolver } from '@/core/app/stores/root'
import { logger } from '@/core/logging'
import { expect, it, onTestFinished, vi } from 'vitest'
import { openDeposits } from './openDeposits'

it('asks to try again when its code could not be loaded, and then goes there', async () => {
  vi.spyOn(logger, 'error').mockReturnValue()
  const pushToDepositsPage = vi.fn<() => void>()
  onTestFinished(() => vi.doUnmock('@/payments/depositsRouter'))
  vi.doMock('@/payments/depositsRouter', () => Promise.reject(new Error('offline')))
  provideChunkErrorResolver(async () => {
    // Unlike a hoisted mock, this one holds for imports from now on.
    vi.doMock('@/payments/depositsRouter', () => ({ usePaymentsDepositsRouter: () => ({ pushToDepositsPage }) }))
  })
  await openDeposits({ push: vi.fn() })
  expect(pushToDepositsPage).toHaveBeenCalledOnce()
})
