/*
 * Checks the numbers behind the progress circle and then what the component draws at both ends of
 * the range.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { IconName } from '../enums'
import VIcon from '../icons/VIcon.vue'
import { arcLength, shownPercentage } from './circularProgress'
import VCircularProgress from './VCircularProgress.vue'

// At 99.5 the arc is capped at 98 percent, and 97 * 0.98 gives 95. From 100 on it is drawn as 110
// percent, which gives 107, longer than the circle. At 0.456 the label keeps one digit, 0.5, while
// the arc rounds to 0.
it.each([
  { percentage: 0, label: 0, arc: 0 },
  { percentage: -5, label: 0, arc: 0 },
  { percentage: 0.456, label: 0.5, arc: 0 },
  { percentage: 5.678, label: 5.7, arc: 6 },
  { percentage: 12.345, label: 12.3, arc: 12 },
  { percentage: 50, label: 50, arc: 49 },
  { percentage: 99.5, label: 99.5, arc: 95 },
  { percentage: 100, label: 100, arc: 107 },
  { percentage: 150, label: 100, arc: 107 },
])('$percentage percent of a circle of 97 read $label and draw an arc of $arc', ({ percentage, label, arc }) => {
  expect([shownPercentage(percentage), arcLength(percentage, 97)]).toEqual([label, arc])
})

it('puts a check mark into a full circle and draws no arc into an empty one', () => {
  const full = mount(VCircularProgress, { props: { percentage: 150 } })
  expect(full.findAllComponents(VIcon).map((icon) => icon.props('name'))).toEqual([IconName.CHECK_ROUNDED])
  const empty = mount(VCircularProgress)
  expect([empty.text(), empty.find('.circular-progress__arc').exists()]).toEqual(['0 %', false])
})
