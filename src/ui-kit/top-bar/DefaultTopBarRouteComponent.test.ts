import { useRouterStore } from '@/core/app/stores/router'
import { IconName } from '@/ui-kit/enums'
import ModalWindowHeader from '@/ui-kit/overlay/ModalWindowHeader.vue'
import { mount } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import { routerKey } from 'vue-router'
import DefaultTopBarRouteComponent from './route/DefaultTopBarRouteComponent.vue'

describe('the bar of a page', () => {
  const back = vi.fn()
  const router = { back, isPopStateDetected: () => false }
  // Provides the router under the key that vue-router injects by, so the component finds this
  // object without a real router being installed.
  const open = (props: InstanceType<typeof DefaultTopBarRouteComponent>['$props'] = {}, slots = {}) =>
    mount(DefaultTopBarRouteComponent, { props, slots, global: { provide: { [routerKey as symbol]: router } } })

  it.each([
    { page: 'opened from an ordinary page', hasBarBelow: false, props: {}, icon: IconName.CROSS },
    { page: 'opened from a page with a bar', hasBarBelow: true, props: {}, icon: IconName.ARROW_LEFT },
    {
      page: 'with a sign of its own',
      hasBarBelow: true,
      props: { customPrefixIconName: IconName.HOME },
      icon: IconName.HOME,
    },
    { page: 'without a way back', hasBarBelow: true, props: { showPrefix: false }, icon: undefined },
  ])('$page: $icon', async ({ hasBarBelow, props, icon }) => {
    // Set before mounting, so that the bar is first drawn with this value.
    useRouterStore().setBackButtonInTopBar(hasBarBelow)
    const bar = open(props)
    expect(bar.getComponent(ModalWindowHeader).props('prefixIconName')).toBe(icon)

    // The spy is shared by the rows, so the calls of an earlier one must be cleared.
    back.mockReset()
    // Taps whatever buttons there are; without a prefix the expected number of calls is 0.
    for (const button of bar.findAll('button')) await button.trigger('click')
    expect(back).toHaveBeenCalledTimes(icon ? 1 : 0)
  })

  it('leaves the way back to the page that asks for it, also from a control of the page', async () => {
    back.mockReset()
    const bar = open(
      { onlyEmitEvents: true },
      { suffix: '<template #suffix="{ goBackOrClose }"><i @click="goBackOrClose" /></template>' },
    )
    await bar.get('button').trigger('click')
    await bar.get('i').trigger('click')
    // The button and the page's own control give the same payload; the click event handed to
    // `goBackOrClose` by the slot does not show up in it.
    expect(bar.emitted('back')).toEqual([[true], [true]])
    expect(back).not.toHaveBeenCalled()
  })
})
