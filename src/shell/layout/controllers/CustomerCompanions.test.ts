/*
 * Checks that a chat request sent over the bus right after mounting is not lost, although the
 * support widget may appear only later.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import CustomerCompanions from './CustomerCompanions.vue'

const SupportWidget = { props: ['request'], template: '<div>Chat for bet {{ request?.betId }}</div>' }

it('opens the chat for a customer who asks for it before the first screen stands', async () => {
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: true }) })
  const bus = useEventsBus()
  bus.initialize()
  const companions = mount(CustomerCompanions, { global: { stubs: { SupportWidget } } })
  // Sent without waiting for anything after the mount; the poll below gives the widget time to
  // receive the bet.
  bus.emit(AppBusEvent.OPEN_CHAT, { betId: '5' })
  await expect.poll(() => companions.text()).toBe('Chat for bet 5')
})
