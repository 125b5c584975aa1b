/*
 * Checks how the text area grows and shrinks with its text, and how its counter follows the limit
 * on length. The DOM of the tests lays nothing out, so `layOut` supplies the scroll height and the
 * computed style, and `rowsOf` reads the resulting number of rows from the element.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import FormMultilineTextInput from './FormMultilineTextInput'
import MultilineTextInput from './MultilineTextInput.vue'

/**
 * Without the attribute this is NaN, which equals none of the expected numbers.
 */
const rowsOf = (area: HTMLTextAreaElement) => Number.parseInt(area.getAttribute('rows') ?? '', 10)

/** Lays a text area out as a browser does: rows of 24 px within 10 px above and below. */
function layOut() {
  vi.spyOn(HTMLTextAreaElement.prototype, 'scrollHeight', 'get').mockImplementation(function (
    this: HTMLTextAreaElement,
  ) {
    // The `rows` attribute holds an area open even when its text is short. Only at a height of 1px
    // does the scroll height tell the text alone, so an area that is not collapsed first would
    // never shrink.
    const rows = this.style.height === '1px' ? 0 : rowsOf(this)
    // Five lines give 5 × 24 + 20 = 140; an empty text still counts as one line, 44.
    return Math.max(rows, this.value.split('\n').length) * 24 + 20
  })
  const { style } = document.createElement('div')
  style.cssText = 'padding-top: 10px; padding-bottom: 10px; line-height: 24px'
  vi.spyOn(window, 'getComputedStyle').mockReturnValue(style)
}

// Without limits an empty area has 3 rows. A `rowsMin` of 0 leaves it the single row of its empty
// text, and a `rowsMax` of 3 stops five lines at 3.
it.each([
  { limits: {}, empty: 3, full: 5, emptied: 3 },
  { limits: { rowsMax: 3 }, empty: 3, full: 3, emptied: 3 },
  { limits: { rowsMin: 4 }, empty: 4, full: 5, emptied: 4 },
  { limits: { rowsMin: 0 }, empty: 1, full: 5, emptied: 1 },
])('with $limits it has $empty rows, $full for five lines', async ({ limits, empty, full, emptied }) => {
  layOut()
  const input = mount(MultilineTextInput, { props: { name: 'comment', ...limits } })
  const area = input.get('textarea')
  expect(rowsOf(area.element)).toBe(empty)
  await area.setValue('1\n2\n3\n4\n5')
  // The empty height shows that nothing of the measuring stays on the element.
  expect([rowsOf(area.element), area.element.style.height]).toEqual([full, ''])
  await area.setValue('')
  expect(rowsOf(area.element)).toBe(emptied)
  await area.trigger('input')
  // The event without new text is not passed on, so two reports remain from the two values set.
  expect(input.emitted('input')).toHaveLength(2)
})

it('follows its limits while it is shown', async () => {
  const input = mount(MultilineTextInput, { props: { name: 'comment' } })
  const rowsWith = async (limits: { rowsMin?: number; rowsMax?: number }) => {
    await input.setProps(limits)
    return rowsOf(input.get('textarea').element)
  }
  expect(await rowsWith({ rowsMin: 6 })).toBe(6)
  expect(await rowsWith({ rowsMin: 0 })).toBe(6)
  // `setProps` keeps the earlier props, so `rowsMin` is still 0 here. A limit of 0 moves nothing
  // in this test: 6 rows stay 6, and 2 stay 2.
  expect(await rowsWith({ rowsMax: 2 })).toBe(2)
  expect(await rowsWith({ rowsMax: 0 })).toBe(2)
})

// The text has 12 characters. The options win over the schema's 500, and a limit of 0 means none:
// the attribute goes, and the hint appears where the counter stood.
it.each([
  { options: {}, limit: '500', counter: '12/500' },
  { options: { maxLength: 20, hintRight: 'Необязательно' }, limit: '20', counter: '12/20' },
  { options: { maxLength: 0, hintRight: 'Необязательно' }, limit: undefined, counter: 'Необязательно' },
])('counts up to the limit of the schema, or of the options $options', ({ options, limit, counter }) => {
  const props = { name: 'comment', value: 'Всё хорошо !', options, extraProperties: { maxLength: 500 } }
  const widget = mount(FormMultilineTextInput, { props })
  expect(widget.get('textarea').attributes('maxlength')).toBe(limit)
  expect(widget.get('[data-test-el="control-hint-right"]').text()).toBe(counter)
})
