import { stubOperations } from '@/api/client/testing/stubOperations'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VBalance from './VBalance.vue'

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
  expect(text.exists() ? text.text().replace(/\s/g, ' ') : null).toBe(amount)
  expect(balance.get('button').text()).toBe(button)
  expect(balance.find('button svg').exists()).toBe(icon)
})

it('asks for a deposit once, wherever it is tapped', async () => {
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: false }) })
  const balance = mount(VBalance, { props: { value: 1 }, global: { mocks: { $t: (key: string) => key } } })
  await balance.get('button').trigger('click')
  await balance.get('.balance__text').trigger('click')
  expect(balance.emitted('top-up')).toHaveLength(2)
})
