/*
 * Mounts single extended rows and checks what they draw and which event a tap emits. A disabled
 * row still reports its taps, and a checkbox row only asks its owner to change the box. No owner
 * answers here, so the box has to stay unchecked however it is clicked.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { IconName, ListItemExtendedKind } from '../enums'
import VIcon from '../icons/VIcon.vue'
import VListItemExtended from './VListItemExtended.vue'

const iconNames = (wrapper: VueWrapper) => wrapper.findAllComponents(VIcon).map((icon) => icon.props('name'))

it.each([
  { kind: ListItemExtendedKind.LOGO, isDisabled: true, icons: [IconName.LOCK], hasSubtitle: false },
  {
    kind: ListItemExtendedKind.ICON,
    isDisabled: true,
    icons: [IconName.STAR, IconName.EXPAND_RIGHT],
    hasSubtitle: true,
  },
])('draws a disabled row of the kind $kind and reports its taps', async ({ icons, hasSubtitle, ...props }) => {
  // The rest object holds only kind and isDisabled; icons and hasSubtitle are expectations and
  // must not reach the component as props.
  const row = mount(VListItemExtended, { props: { ...props, title: 'Карта', subTitleFirst: 'До суток' } })
  expect([iconNames(row), row.text().includes('До суток')]).toEqual([icons, hasSubtitle])
  await row.get('button').trigger('click')
  expect(row.emitted('click')).toEqual([[]])
})

it('leaves the box of a row to its owner', async () => {
  const row = mount(VListItemExtended, {
    props: { kind: ListItemExtendedKind.CHECKBOX, title: 'Голы' },
    // Only an input of the page tells of its changes.
    attachTo: document.body,
  })
  const input = row.get<HTMLInputElement>('input')
  await row.get('.list-item-extended__title').trigger('click')
  expect([row.emitted('click-checkbox')?.length, input.element.checked]).toEqual([1, false])
  // The space key clicks the input itself.
  input.element.click()
  // A native click flips the box before any handler runs, so the row needs a tick to bring it back
  // to what its owner says.
  await nextTick()
  expect([row.emitted('click-checkbox')?.length, input.element.checked]).toEqual([2, false])
  // A checkbox row reports through click-checkbox alone, so an owner that listens for click hears
  // nothing.
  expect(row.emitted('click')).toBeUndefined()
})
