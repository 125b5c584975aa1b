import { stubOperations } from '@/api/client/testing/stubOperations'
import { useFrontNotificationsStore } from '@/support'
import VSnackBar from '@/ui-kit/overlay/VSnackBar.vue'
import { flushPromises, shallowMount } from '@vue/test-utils'
import { expect, it, onTestFinished } from 'vitest'
import { routerKey } from 'vue-router'
import VideoVerificationAlert from './route/VideoVerificationAlert.vue'

const notice = (id: string) => ({ id, message: id, type: 'VIDEO_VERIFICATION', isRead: false, isDelivered: true })

it('shows the notice that came last, and is done with all of them when it is closed', async () => {
  const { calls } = stubOperations({
    getNotifications: () => ({ items: [notice('older'), notice('newer')], next: null }),
    doMarkNotification: () => ({}),
  })
  await useFrontNotificationsStore().getUnreadNotifications()
  const alert = shallowMount(VideoVerificationAlert, {
    global: { provide: { [routerKey]: {} }, mocks: { $t: (key: string) => key } },
  })
  onTestFinished(() => alert.unmount())
  const bar = alert.getComponent(VSnackBar)
  expect(bar.props('text')).toBe('newer')

  bar.vm.$emit('click-navigation')
  await flushPromises()
  expect(alert.findComponent(VSnackBar).exists()).toBe(false)
  expect(calls.filter(({ name }) => name === 'doMarkNotification')).toMatchObject([
    { options: { id: 'newer' } },
    { options: { id: 'older' } },
  ])
})
