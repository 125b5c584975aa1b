/*
 * Covers the rows of a list together: what the right part shows, which events a tap emits and in
 * which order, and how accordion and extended rows follow their owner. Plain rows are mounted
 * alone, while mountRows puts accordion rows into a VList, because the rule of one open row needs
 * the state they share there. Expectations are read from rendered text, icon names, attributes and
 * emitted events. Whatever depends on a new render is awaited first.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { defineComponent, h, nextTick, shallowRef } from 'vue'
import { IconName, ListItemExtendedKind } from '../enums'
import VIcon from '../icons/VIcon.vue'
import VList from './VList.vue'
import VListItem from './VListItem.vue'
import VListItemAccordion from './VListItemAccordion.vue'
import VListItemExtended from './VListItemExtended.vue'
import VListItemInner from './VListItemInner.vue'

/**
 * Gives the names of the drawn icons in document order, so the expected arrays check the order as
 * well as the choice.
 */
const iconNames = (wrapper: VueWrapper) => wrapper.findAllComponents(VIcon).map((icon) => icon.props('name'))

// Each case sets rivals for the same place and names the winner. The text is glued together from
// neighbouring elements: counter '7' beside a progress of 0 reads '70 %', which is not seventy per
// cent. A progressValue of 40 brings a chevron that displaces the LOCK icon, while haveProgress
// without a value leaves LOCK in place. With haveProgress as the only setting, no right part is
// drawn.
it.each([
  { row: { counter: '7', suffixText: 'Выкл.' }, text: '7', icons: [] },
  { row: { badgeLabel: 'NEW', progressValue: 40 }, text: 'NEW', icons: [IconName.EXPAND_RIGHT] },
  { row: { progressValue: 40, iconSuffixName: IconName.LOCK }, text: '40 %', icons: [IconName.EXPAND_RIGHT] },
  { row: { haveProgress: true, iconSuffixName: IconName.LOCK }, text: '0 %', icons: [IconName.LOCK] },
  { row: { haveProgress: true, counter: '7' }, text: '70 %', icons: [] },
  { row: { haveSwitcher: true, counter: '7', haveExpand: true }, text: '', icons: [] },
  { row: { haveProgress: true }, text: undefined, icons: [] },
])('a row with $row shows "$text" on the right', ({ row, text, icons }) => {
  const item = mount(VListItem, { props: { title: 'Бонусы', ...row } })
  const suffix = item.find('.list-item__suffix')
  // An undefined text means that the right part does not exist, whereas '' means that it exists
  // without words, as with the switch.
  expect(suffix.exists() ? suffix.text() : undefined).toBe(text)
  expect(iconNames(item)).toEqual(icons)
})

it('reports a tap on a part of a row, then one on everything around it', async () => {
  const row = mount(VListItemInner, { props: { title: 'Фрибет', buttonLabel: 'Отменить' } })
  await row.get('.list-item__suffix button').trigger('click')
  // The keys of the emitted record stand in the order of first emission, so the array proves that
  // the events run from the button outwards to the whole row.
  const taps = Object.keys(row.emitted()).filter((name) => name.startsWith('click'))
  expect(taps).toEqual(['click-button', 'click-suffix', 'click'])
})

it('keeps a tap on the button of a linked row from leading away', () => {
  const row = mount(VListItem, { props: { title: 'Фрибет', buttonLabel: 'Отменить', href: '#bonuses' } })
  // The event is built by hand so that defaultPrevented can be read after the dispatch. It must
  // bubble to reach handlers around the button, and be cancelable, or preventDefault would have no
  // effect.
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
  row.get('button').element.dispatchEvent(tap)
  expect(row.get('a').attributes('href')).toBe('#bonuses')
  expect(tap.defaultPrevented).toBe(true)
})

it('offers a row to the keyboard only when a tap on it does something', () => {
  expect(
    mount(VListItem, { props: { title: 'Баланс' } })
      .find('button')
      .exists(),
  ).toBe(false)
  // A click listener alone turns the row into a button; the same kind of row without one has no
  // button to focus.
  expect(
    mount(VListItem, { props: { title: 'Баланс', onClick: () => {} } })
      .get('button')
      .text(),
  ).toBe('Баланс')
})

type Row = InstanceType<typeof VListItemAccordion>['$props']

/**
 * Mounts the rows in one list and returns helpers bound to them. An index passed to tap is the
 * position in the rows array, and open reports the rows in that same order.
 */
function mountRows(rows: Row[], independentItems = false) {
  const list = mount(VList, {
    props: { independentItems },
    slots: { default: () => rows.map((row) => h(VListItemAccordion, row)) },
  })
  const items = list.findAllComponents(VListItemAccordion)
  return {
    items,
    tap: (index: number) => items[index]!.get('.list-item__default').trigger('click'),
    open: () => items.map((item) => item.get('button').attributes('aria-expanded')).join(),
  }
}

it('keeps one row open at most', async () => {
  const { tap, open } = mountRows([{ id: 'a', title: 'A' }, { id: 'b', title: 'B', open: true }, { title: 'no id' }])
  // The first reading waits a tick, so that updates queued while mounting are already in the DOM.
  await nextTick()
  expect(open()).toBe('false,true,false')
  await tap(0)
  expect(open()).toBe('true,false,false')
  // The third row has no id, yet it pushes 'a' out and can be closed by its own second tap.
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
  // Closing 'a' must leave 'b' open, which gives 'false,true'; with independent rows a tap changes
  // only its own row.
  await tap(0)
  expect(open()).toBe('false,true')
})

it.each([false, true])('follows its owner by the switch (independent rows: %s)', async (independentItems) => {
  // The render function below reads this ref, so setting it renders the page again with a new open
  // prop, as a real owner would.
  const isOn = shallowRef(false)
  const page = mount(() =>
    h(VList, { independentItems }, () => h(VListItemAccordion, { id: 'pin', haveSwitcher: true, open: isOn.value })),
  )
  const body = page.get<HTMLElement>('.list-item-accordion__content')
  const input = page.get<HTMLInputElement>('input')
  // Runs through opening, closing and opening again, since a row that follows only the first
  // change would pass a shorter list.
  for (const next of [true, false, true]) {
    isOn.value = next
    await nextTick()
    // Body and switch are compared as a pair, so neither can lag behind the other. An empty inline
    // display means that the content is shown.
    expect([body.element.style.display === '', input.element.checked]).toEqual([next, next])
  }
  // isOn is still true at this point, and the user's tap closes the row all the same: without
  // isDynamicOpen the row moves by itself.
  await page.get('.switch').trigger('click')
  expect(body.element.style.display === '').toBe(false)
})

it('reports taps on a row with a disabled switch and leaves it closed', async () => {
  const { items, tap, open } = mountRows([{ id: 'a', title: 'A', haveSwitcher: true, isSwitchDisabled: true }])
  await tap(0)
  // The tap goes out as click-disabled with the wished state true, and no click is emitted, so an
  // owner can tell the two apart.
  expect([items[0]!.emitted('click'), items[0]!.emitted('click-disabled'), open()]).toEqual([
    undefined,
    [[true]],
    'false',
  ])
})

it('shows what the owner says, however often a dynamic row is tapped', async () => {
  const row = mount(VListItemAccordion, { props: { title: 'PIN', haveSwitcher: true, isDynamicOpen: true } })
  const input = row.get<HTMLInputElement>('input')
  // With isDynamicOpen the tap only emits the wish; the box turns on after setProps, and the count
  // of clicks stays at 1.
  await row.get('.switch').trigger('click')
  expect([row.emitted('click'), input.element.checked]).toEqual([[[true]], false])
  await row.setProps({ open: true })
  expect([row.emitted('click')?.length, input.element.checked]).toEqual([1, true])
})

it('says what a row without content lacks', () => {
  expect(mountRows([{ id: 'faq' }]).items[0]!.text()).toContain('No content provided for faq')
})

// Both kinds are disabled but differ in looks: LOGO shows a lock and drops the subtitle, ICON
// keeps the subtitle and its two icons.
it.each([
  { kind: ListItemExtendedKind.LOGO, isDisabled: true, icons: [IconName.LOCK], hasSubtitle: false },
  {
    kind: ListItemExtendedKind.ICON,
    isDisabled: true,
    icons: [IconName.STAR, IconName.EXPAND_RIGHT],
    hasSubtitle: true,
  },
])('draws a disabled row of the kind $kind and reports its taps', async ({ icons, hasSubtitle, ...props }) => {
  const row = mount(VListItemExtended, { props: { ...props, title: 'Карта', subTitleFirst: 'До суток' } })
  expect([iconNames(row), row.text().includes('До суток')]).toEqual([icons, hasSubtitle])
  await row.get('button').trigger('click')
  // One emission with an empty argument list: the click carries no payload.
  expect(row.emitted('click')).toEqual([[]])
})

it('leaves the box of a row to its owner', async () => {
  const row = mount(VListItemExtended, {
    props: { kind: ListItemExtendedKind.CHECKBOX, title: 'Голы' },
    // Only an input of the page tells of its changes.
    attachTo: document.body,
  })
  const input = row.get<HTMLInputElement>('input')
  // A tap on the title counts as a tap on the box: the first click-checkbox comes from here, the
  // second from the input below.
  await row.get('.list-item-extended__title').trigger('click')
  expect([row.emitted('click-checkbox')?.length, input.element.checked]).toEqual([1, false])
  // The space key clicks the input itself.
  input.element.click()
  // The browser has already checked the input by now; the tick lets the row undo that, because the
  // owner has not agreed.
  await nextTick()
  expect([row.emitted('click-checkbox')?.length, input.element.checked]).toEqual([2, false])
  expect(row.emitted('click')).toBeUndefined()
})

it('passes the slots of a row on only when they are given', () => {
  const Page = defineComponent({
    components: { VListItem },
    template: '<VListItem title="A"><template #inner><b>B</b></template></VListItem>',
  })
  const row = mount(Page)
  // The given inner slot replaces the title, so the text is 'B' and not 'AB'. The missing prefix
  // element shows that a slot nobody gave does not leave an empty box.
  expect([row.text(), row.find('.list-item__prefix').exists()]).toEqual(['B', false])
})
