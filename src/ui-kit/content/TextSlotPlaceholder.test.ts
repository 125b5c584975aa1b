/*
 * Draws texts whose `{name}` marks give way to the slots of the same name, then compares the
 * markup and the logged names that found no slot.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { resetEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import TextSlotPlaceholder from './TextSlotPlaceholder.vue'

afterEach(resetEventsBus)

// With no slots at all, `{sum}` stays and nothing is logged. `{toString}` must count as missing,
// although plain objects inherit a member of that name.
it.each([
  { text: 'Pay {sum} of {sum}, { sum } {}', slots: { sum: '<b>5</b>' }, html: 'Pay <b>5</b> of <b>5</b>, { sum } {}' },
  { text: 'Pay {sum}', slots: {}, html: 'Pay {sum}' },
  { text: 'Pay {sum} {toString}', slots: { name: 'x' }, html: 'Pay {sum} {toString}', missing: ['sum', 'toString'] },
  { text: '', slots: { sum: 'x' }, html: '' },
])('"$text" with $slots reads $html', ({ text, slots, html, missing = [] }) => {
  const log = vi.spyOn(logger, 'sendLog').mockImplementation(() => {})
  const drawn = mount(TextSlotPlaceholder, { props: { text }, slots })
  expect(drawn.element.innerHTML.replace(/<!--.*?-->/g, '')).toBe(html)
  expect(log.mock.calls.map(([, message, , , namespaces]) => [message, namespaces])).toEqual(
    missing.map((name) => [`Slot with name: "{${name}}" not exists`, ['TextSlotPlaceholder']]),
  )
})
