/*
 * Mounts the balance and the profile part of the header over stubbed operations and checks what
 * they draw, emit and ask the server for. `$t` is replaced by a function that returns the key, so
 * no translations are needed.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { routerKey } from 'vue-router'
import HeaderProfile from './HeaderProfile.vue'
import VBalance from './VBalance.vue'

// In the last row the balance is hidden, and the button keeps its icon although the currency sign
// was asked for.
it.each([
  { kind: 'plain', props: {}, amount: '1 234.50 ₽', button: '', icon: true },
  {
    kind: 'with its sign in the button',
    props: { isAddButtonAsCurrency: true },
    amount: '1 234.50',
    button: '₽',
    icon: false,
  },
  {
    kind: 'hidden',
    props: { isBalanceHidden: true, isAddButtonAsCurrency: true },
    amount: null,
    button: '',
    icon: true,
  },
])('shows a balance $kind', ({ props, amount, button, icon }) => {
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: false }) })
  const balance = mount(VBalance, {
    props: { value: 1234.5, ...props },
    global: { mocks: { $t: (key: string) => key } },
  })
  const text = balance.find('.balance__text')
  // Each kind of white space becomes a plain space, so a non-breaking one in the amount compares
  // equal. Null stands for a missing element, which an empty text would not tell apart.
  expect(text.exists() ? text.text().replace(/\s/g, ' ') : null).toBe(amount)
  expect(balance.get('button').text()).toBe(button)
  expect(balance.find('button svg').exists()).toBe(icon)
})

it('asks for a deposit once, wherever it is tapped', async () => {
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: false }) })
  const balance = mount(VBalance, { props: { value: 1 }, global: { mocks: { $t: (key: string) => key } } })
  await balance.get('button').trigger('click')
  await balance.get('.balance__text').trigger('click')
  // Two taps, two events: one that was reported by both the button and something around it would
  // make three.
  expect(balance.emitted('top-up')).toHaveLength(2)
})

it('asks for the bonuses each time a customer sees the header anew', async () => {
  const { calls } = stubOperations({
    getRootSettings: () => ({ isCustomerLoggedIn: true }),
    getBonusWagers: () => ({ bonuses: [] }),
    getCustomerNotificationsCount: () => ({ unreadCount: 0 }),
  })
  const asked = () => calls.filter(({ name }) => name === 'getBonusWagers').length
  // Both are set before the first mount, so that the header meets a logged-in customer and a
  // loaded page from the start.
  useAuthStore().setLoggedIn(true)
  useRootStore().setAppMainContentLoaded()
  const global = { provide: { [routerKey as symbol]: {} }, mocks: { $t: (key: string) => key } }
  // The calls add up over both mounts, so the second header must bring the count from 1 to 2.
  // Unmounting in between makes it a new visit and not a second header beside the first.
  for (const times of [1, 2]) {
    const header = mount(HeaderProfile, { global })
    await vi.waitFor(() => expect(asked()).toBe(times))
    header.unmount()
  }
})
