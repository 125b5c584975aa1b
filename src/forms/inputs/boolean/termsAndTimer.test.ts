/*
 * Checks the check box of consent and the code field with a timer by what they draw and emit. An
 * error must appear once, unfolding the text must not count as consent, and the timer's share of
 * time must become the length of a dash on its circle.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { payloadsOf } from '../testing/widgetEvents'
import FormAcceptTsupisTermsCheckbox from './FormAcceptTsupisTermsCheckbox.vue'
import FormPieTimerInput from './FormPieTimerInput'

it.each([false, true])('says once what is wrong with the consent; ticked: %s', (value) => {
  const widget = mount(FormAcceptTsupisTermsCheckbox, {
    props: { name: 'terms', value, options: {}, error: 'refused' },
  })
  expect(widget.text().match(/refused/g)).toHaveLength(1)
})

it('unfolds the consent without giving it', async () => {
  const widget = mount(FormAcceptTsupisTermsCheckbox, { props: { name: 'terms', options: {} } })
  await widget.get('button').trigger('click')
  expect(widget.get('[data-test-el="accept-terms-text"]').attributes('data-test-attr-expanded')).toBe('true')
  // `emitted` gives undefined for an event that never came.
  expect(widget.emitted('change')).toBeUndefined()
})

// The full circle is 31.4 long, so 50 per cent draws 31.4 × 0.5 = 15.7, and 20 per cent draws
// 6.28. A missing percentage counts as 0, which is also in the danger range.
it.each([
  { timerPercentage: 50, dash: '15.7 31.4', isDanger: false },
  { timerPercentage: 20, dash: '6.28 31.4', isDanger: true },
  { timerPercentage: undefined, dash: '0 31.4', isDanger: true },
])(
  'draws $timerPercentage per cent of the time, and takes a code all the same',
  async ({ timerPercentage, dash, isDanger }) => {
    const widget = mount(FormPieTimerInput, { props: { name: 'code', options: { timerPercentage } } })
    expect(widget.get('circle').attributes('stroke-dasharray')).toBe(dash)
    expect(widget.get('circle').classes('timer__counter--danger')).toBe(isDanger)
    await widget.get('input').setValue('123')
    expect(payloadsOf(widget, 'input')).toEqual([{ name: 'code', value: '123' }])
  },
)
