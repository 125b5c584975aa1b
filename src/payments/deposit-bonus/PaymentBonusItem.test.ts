/*
 * Mounts the bonus card with a stubbed picture and checks that its name appears only once the
 * picture has loaded or failed.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { routerKey } from 'vue-router'
import type { PaymentBonus } from '@/api'
import VImage from '@/ui-kit/media/VImage.vue'
import PaymentBonusItem from './PaymentBonusItem.vue'

it.each(['image-loaded', 'error'] as const)('names its bonus after "%s" of the picture', async (event) => {
  const bonusItem = { campaignId: 1, campaignName: 'Twenty rounds', imgUrl: '/gone.png' } as PaymentBonus
  const card = mount(PaymentBonusItem, {
    props: { bonusItem },
    global: { provide: { [routerKey as symbol]: {} }, stubs: { VImage: true } },
  })
  expect(card.text()).toBe('')
  // The stub loads nothing itself, so the test sends the event; a failed picture must reveal the
  // name too.
  card.getComponent(VImage).vm.$emit(event)
  await card.vm.$nextTick()
  expect(card.text()).toContain('Twenty rounds')
})
