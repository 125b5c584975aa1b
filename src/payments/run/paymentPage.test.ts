import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { usePaymentPage } from './usePaymentPage'

useCustomerAtTheTill()

it('starts no payment during another one, nor after one that went through', async () => {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', component: { render: () => null } }],
  })
  let page!: ReturnType<typeof usePaymentPage>
  const setup = () => {
    page = usePaymentPage({ open: async () => {} })
    return () => null
  }
  mount({ setup }, { global: { plugins: [router] } })

  const pay = vi.fn(async () => {})
  let finish = () => {}
  const first = page.whilePending(() => new Promise((resolve) => (finish = resolve)))
  await page.whilePending(pay)
  expect(pay).not.toHaveBeenCalled()

  finish()
  await first
  usePaymentsModule().mutations.update({ isPaymentDone: true })
  await page.whilePending(pay)
  expect(pay).not.toHaveBeenCalled()
})
