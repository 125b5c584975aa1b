/*
 * Covers three small components: the buttons and texts of a snack bar, the circle of a step, and
 * the click on a heading with an address. Each test mounts its component alone and reads the
 * rendered elements or the emitted events.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VSnackBar from './VSnackBar.vue'
import VStepDescription from './VStepDescription.vue'
import VSubHeader from './VSubHeader.vue'

it.each([
  { given: { text: 'Готово' }, texts: 'Готово', buttons: [] },
  { given: { title: 'Ошибка', text: 'Повторите' }, texts: 'ОшибкаПовторите', buttons: [] },
  { given: { buttonLabel: 'Открыть' }, texts: '', buttons: ['Открыть'] },
  { given: { text: 'Готово', isNavigationIcon: true, buttonLabel: 'Ещё' }, texts: 'Готово', buttons: ['', 'Ещё'] },
  {
    given: { text: 'Готово', isNavigationIcon: true, isButtonRight: true, buttonLabel: 'Ещё' },
    texts: 'Готово',
    buttons: ['Ещё'],
  },
])('a snack bar of $given has the buttons $buttons', ({ given, texts, buttons }) => {
  const bar = mount(VSnackBar, { props: given })
  expect(bar.findAll('button').map((button) => button.text())).toEqual(buttons)
  // A missing block of texts and an empty one both count as '', so the row with only a button
  // accepts either.
  expect(bar.find('.snack-bar__texts').exists() ? bar.get('.snack-bar__texts').text() : '').toBe(texts)
})

it('shows the digit of a step and not its icon', () => {
  // Gets a digit and an icon at once, to settle which one wins.
  const step = mount(VStepDescription, { props: { step: 2, iconName: 'check', label: 'Введите код' } })
  expect(step.get('.step-description__circle').text()).toBe('2')
  expect(step.find('svg').exists()).toBe(false)
})

it('leaves it to the owner where a heading leads', () => {
  const heading = mount(VSubHeader, { props: { text: 'Все акции', href: '#/promos' } })
  // Has to be cancelable, otherwise `preventDefault` would have no effect and `defaultPrevented`
  // would stay false.
  const tap = new MouseEvent('click', { cancelable: true })
  heading.element.dispatchEvent(tap)
  expect(tap.defaultPrevented).toBe(true)
  // One event without arguments: the owner is told of the tap but does not receive the mouse
  // event.
  expect(heading.emitted('click')).toEqual([[]])
})
