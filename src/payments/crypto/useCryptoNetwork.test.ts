/*
 * Runs useCryptoNetwork against the test backend and checks that the address on show belongs to
 * the system and the network asked for last. The helper open waits for the first load, so its
 * tests start with an address in place. The backend's mishaps delay an answer, and its journal
 * counts the calls.
 */
import { expect, it, vi } from 'vitest'
import { getApiClient } from '@/api/client'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { useCryptoNetwork } from './useCryptoNetwork'

const { settle, backend } = useCustomerAtTheTill()

async function open() {
  const block = useCryptoNetwork('crypto')
  await settle()
  return block
}

it('never shows the address of the block before', async () => {
  expect((await open()).current.value?.address).toContain('coast')
  // A second block clears the shared state during its set-up, so the first block's address is gone
  // before the new load has answered.
  expect(useCryptoNetwork('crypto').current.value).toBeUndefined()
})

it('never takes the address of a system that was closed meanwhile', async () => {
  const { state, actions } = usePaymentsModule()
  const late = actions.loadCryptoNetwork({ paymentSystemId: 'crypto' })
  actions.clearCurrentPaymentSystem()
  await late
  expect(state.cryptoNetwork).toBeNull()
})

it('ends with the network that was chosen last, whose address came first', async () => {
  const { chooseNetwork, current, loading } = await open()
  backend().mishaps.add({ kind: 'slow', operation: 'getCryptoNetworkInfo', ms: 200, times: 1 })
  const late = chooseNetwork('hills')
  void getApiClient().flush()
  // The delay holds for one call. Waiting until it is used up makes sure that it falls on "hills",
  // so the later request for "coast" is answered first.
  await vi.waitUntil(() => backend().mishaps.all.length === 0, { interval: 0 })
  await Promise.all([late, chooseNetwork('coast')])
  expect(current.value?.address).toContain('coast')
  expect(loading.value).toBe(false)
})

it('blocks the old address after a failed change, until a load succeeds', async () => {
  const { chooseNetwork, retry, hasError } = await open()
  await chooseNetwork('coast')
  // "coast" is selected already, so choosing it loads nothing and the count stays at the one call
  // made by open.
  expect(backend().journal.count('getCryptoNetworkInfo')).toBe(1)

  await expect(chooseNetwork('closed')).rejects.toThrow('Такой сети нет')
  expect(hasError.value).toBe(true)
  // The failed network is still the wanted one, which is why retry asks for "closed" again.
  await expect(retry(), 'asks for the same network').rejects.toThrow('Такой сети нет')
  // This time "coast" does load, because the selected network is still "closed"; the success
  // clears the error.
  await chooseNetwork('coast')
  expect(hasError.value).toBe(false)
})
