import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import CustomerCompanions from './CustomerCompanions.vue'

vi.mock('@/support/live-chat/widget/SupportWidget.vue', () => ({
  default: { props: ['request'], template: '<div>Chat for bet {{ request?.betId }}</div>' },
}))

it('opens the chat for a customer who asks for it before the first screen stands', async () => {
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: true }) })
  const bus = useEventsBus()
  bus.initialize()
  const companions = mount(CustomerCompanions)
  bus.emit(AppBusEvent.OPEN_CHAT, { betId: '5' })
  await expect.poll(() => companions.text()).toBe('Chat for bet 5')
})
