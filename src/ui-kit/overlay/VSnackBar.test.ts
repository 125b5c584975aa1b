/*
 * Mounts a snack bar with different props and compares the labels of its buttons, in document
 * order, and its joined texts. An empty label stands for the navigation button, which has only an
 * icon and is absent in the row with `isButtonRight`.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VSnackBar from './VSnackBar.vue'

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
  expect(bar.find('.snack-bar__texts').exists() ? bar.get('.snack-bar__texts').text() : '').toBe(texts)
})
