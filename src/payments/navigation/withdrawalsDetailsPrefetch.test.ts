/*
 * Checks when a withdrawal that waits for the PIN code survives the way to a details page: it has
 * to come from the PIN page and go to the system it is held for. In each case the navigation must
 * go on.
 */
import { expect, it, vi } from 'vitest'
import type { RouteLocationNormalized } from 'vue-router'
import type { AppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { PaymentsProcedureAction } from '../records'
import WithdrawalsDetailsPrefetch from '../route/WithdrawalsDetailsPrefetch'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'

useCustomerAtTheTill()
/**
 * The prefetch gets just the parts of a route that a case needs; the cast stands for the rest.
 */
const route = (given: object) => given as RouteLocationNormalized

it.each([
  { from: RouteName.PIN_CODE_PROFILE, name: 'card', isKept: true },
  { from: RouteName.PIN_CODE_PROFILE, name: 'wallet', isKept: false },
  { from: RouteName.WITHDRAWALS, name: 'card', isKept: false },
])('keeps a waiting withdrawal by card on the way from $from to $name: $isKept', async ({ from, name, isKept }) => {
  const { state, actions } = usePaymentsModule()
  // Not every system has an identifier of its own.
  const payload = { ts: 1, paymentSystemId: '', schemaId: '', formParams: [] }
  // Held for 'card', which is compared with the name in the address, since the identifier here is
  // empty.
  actions.holdWithdrawal({ action: PaymentsProcedureAction.SUBMIT, payload }, 'card')
  const next = vi.fn<() => void>()

  await new WithdrawalsDetailsPrefetch().prefetch(
    {} as AppRouter,
    route({ params: { name } }),
    route({ name: from }),
    next,
  )
  expect(state.submitData !== null).toBe(isKept)
  // One call without arguments lets the navigation through; an argument would redirect or stop it.
  expect(next).toHaveBeenCalledExactlyOnceWith()
})
