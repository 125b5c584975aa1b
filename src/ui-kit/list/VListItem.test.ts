/*
 * Mounts list rows and checks what stands on their right side, which taps they report, and when
 * they can be reached by keyboard. Most cases go through VListItem, the outer row with its link or
 * button; the order of reported taps is read from VListItemInner directly.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { defineComponent } from 'vue'
import { IconName } from '../enums'
import VIcon from '../icons/VIcon.vue'
import VListItem from './VListItem.vue'
import VListItemInner from './VListItemInner.vue'

const iconNames = (wrapper: VueWrapper) => wrapper.findAllComponents(VIcon).map((icon) => icon.props('name'))

// Several props compete for the right side. A switcher leaves neither text nor icon, a badge label
// comes before progress, and a counter before the suffix text. With haveProgress the counter 7
// reads as 70 %. A given progressValue shows EXPAND_RIGHT even when the row names another icon.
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
  // Undefined stands for a row without any suffix element, an empty text for a suffix that holds
  // no words.
  expect(suffix.exists() ? suffix.text() : undefined).toBe(text)
  expect(iconNames(item)).toEqual(icons)
})

it('reports a tap on a part of a row, then one on everything around it', async () => {
  const row = mount(VListItemInner, { props: { title: 'Фрибет', buttonLabel: 'Отменить' } })
  await row.get('.list-item__suffix button').trigger('click')
  // Events are recorded under their names in the order they first occur, so the keys show the tap
  // going from the button outwards.
  const taps = Object.keys(row.emitted()).filter((name) => name.startsWith('click'))
  expect(taps).toEqual(['click-button', 'click-suffix', 'click'])
})

it('keeps a tap on the button of a linked row from leading away', () => {
  const row = mount(VListItem, { props: { title: 'Фрибет', buttonLabel: 'Отменить', href: '#bonuses' } })
  // The event is built by hand so that it can be examined afterwards. It has to bubble to reach
  // the link around the button, and be cancelable, or defaultPrevented would stay false.
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
  row.get('button').element.dispatchEvent(tap)
  expect(row.get('a').attributes('href')).toBe('#bonuses')
  expect(tap.defaultPrevented).toBe(true)
})

// Without a click listener the row must hold no button, or the keyboard would stop at something
// that does nothing.
it('offers a row to the keyboard only when a tap on it does something', () => {
  expect(
    mount(VListItem, { props: { title: 'Баланс' } })
      .find('button')
      .exists(),
  ).toBe(false)
  expect(
    mount(VListItem, { props: { title: 'Баланс', onClick: () => {} } })
      .get('button')
      .text(),
  ).toBe('Баланс')
})

it('passes the slots of a row on only when they are given', () => {
  const Page = defineComponent({
    components: { VListItem },
    template: '<VListItem title="A"><template #inner><b>B</b></template></VListItem>',
  })
  const row = mount(Page)
  // The inner slot replaces the title, so only 'B' is read. The missing prefix shows that a slot
  // not given is not passed on as an empty one.
  expect([row.text(), row.find('.list-item__prefix').exists()]).toEqual(['B', false])
})
