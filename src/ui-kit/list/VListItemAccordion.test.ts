/*
 * Mounts accordion rows and checks which are open after taps and after changes of the owner's
 * props. The rows stand inside a VList that keeps or drops the one-open-row rule, or alone when
 * only the row's own contract matters. Openness is read from what the user gets: the aria-expanded
 * of the button, the inline display of the content and the checked state of the switch. State
 * changes reach the DOM in a later tick, so a tap or a prop change is awaited before anything is
 * read.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import VList from './VList.vue'
import VListItemAccordion from './VListItemAccordion.vue'

type Row = InstanceType<typeof VListItemAccordion>['$props']

function mountRows(rows: Row[], independentItems = false) {
  const list = mount(VList, {
    props: { independentItems },
    slots: { default: () => rows.map((row) => h(VListItemAccordion, row)) },
  })
  const items = list.findAllComponents(VListItemAccordion)
  return {
    items,
    tap: (index: number) => items[index]!.get('.list-item__default').trigger('click'),
    // Joins the aria-expanded values in row order, so three rows of which the second is open give
    // 'false,true,false'.
    open: () => items.map((item) => item.get('button').attributes('aria-expanded')).join(),
  }
}

it('keeps one row open at most', async () => {
  const { tap, open } = mountRows([{ id: 'a', title: 'A' }, { id: 'b', title: 'B', open: true }, { title: 'no id' }])
  await nextTick()
  expect(open()).toBe('false,true,false')
  await tap(0)
  expect(open()).toBe('true,false,false')
  // A row without an id takes part in the rule too: opening it closes row 'a', and a second tap
  // closes it again.
  await tap(2)
  expect(open()).toBe('false,false,true')
  await tap(2)
  expect(open()).toBe('false,false,false')
})

it('lets independent rows open side by side', async () => {
  const { tap, open } = mountRows(
    [
      { id: 'a', title: 'A' },
      { id: 'b', title: 'B' },
    ],
    true,
  )
  await tap(0)
  await tap(1)
  expect(open()).toBe('true,true')
  await tap(0)
  expect(open()).toBe('false,true')
})

it.each([false, true])('follows its owner by the switch (independent rows: %s)', async (independentItems) => {
  const isOn = shallowRef(false)
  const page = mount(() =>
    h(VList, { independentItems }, () => h(VListItemAccordion, { id: 'pin', haveSwitcher: true, open: isOn.value })),
  )
  const body = page.get<HTMLElement>('.list-item-accordion__content')
  const input = page.get<HTMLInputElement>('input')
  // The second true shows that a row closed by its owner can be opened by the owner again.
  for (const next of [true, false, true]) {
    isOn.value = next
    await nextTick()
    expect([body.element.style.display === '', input.element.checked]).toEqual([next, next])
  }
  // The loop ends with the row open, so this tap closes the body although the owner's isOn is
  // still true.
  await page.get('.switch').trigger('click')
  expect(body.element.style.display === '').toBe(false)
})

it('reports taps on a row with a disabled switch and leaves it closed', async () => {
  const { items, tap, open } = mountRows([{ id: 'a', title: 'A', haveSwitcher: true, isSwitchDisabled: true }])
  await tap(0)
  expect([items[0]!.emitted('click'), items[0]!.emitted('click-disabled'), open()]).toEqual([
    undefined,
    [[true]],
    'false',
  ])
})

it('shows what the owner says, however often a dynamic row is tapped', async () => {
  const row = mount(VListItemAccordion, { props: { title: 'PIN', haveSwitcher: true, isDynamicOpen: true } })
  const input = row.get<HTMLInputElement>('input')
  await row.get('.switch').trigger('click')
  // The tap asks for true through the event, yet the box stays unchecked until the owner sets
  // open, which in turn emits no second click.
  expect([row.emitted('click'), input.element.checked]).toEqual([[[true]], false])
  await row.setProps({ open: true })
  expect([row.emitted('click')?.length, input.element.checked]).toEqual([1, true])
})

it('says what a row without content lacks', () => {
  expect(mountRows([{ id: 'faq' }]).items[0]!.text()).toContain('No content provided for faq')
})
