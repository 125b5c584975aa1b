/*
 * Mounts the block at a route with a query and checks the address that its link gets.
 */
import { standInPhone } from '@/device/testing/standInPhone'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { PromotionRecord } from '../../promotions/records'
import PromotionDetailsSocials from './PromotionDetailsSocials.vue'

it('shares the promotion’s page on the web site, which friends can open', async () => {
  standInPhone()
  const routes = [{ path: '/promo/:name', component: PromotionDetailsSocials }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/promo/cup?x=1')
  const promotion = { socialLinks: [{ name: 'vk', url: 'https://social.test/?u=' }] } as unknown as PromotionRecord
  const socials = mount(PromotionDetailsSocials, { props: { promotion }, global: { plugins: [router] } })
  expect(socials.get('a').attributes('href')).toBe('https://social.test/?u=https://w.test/promo/cup?x=1')
})
