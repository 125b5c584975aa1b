import { expect, it, vi } from 'vitest'
import { provideAnalytics } from '@/core/app/composables'
import { parseActions } from './actions'
import { cmsUtils } from './cmsUtils'
import { parseText, parseValue } from './values'

// A value has to be exactly one literal, so the empty text (no literals) and 'a', 'b' (two) both
// give undefined. '007' passes the number pattern and Number turns it into 7. The bare name
// cmsData fails because a path needs at least one member after it.
it.each([
  ["'it is 5 > 4'", { literal: 'it is 5 > 4' }],
  [' -2.5 ', { literal: -2.5 }],
  ['007', { literal: 7 }],
  ['false', { literal: false }],
  ['null', { literal: null }],
  ['IconName.STAR', { path: ['IconName', 'STAR'] }],
  ['cmsData.customer.phone', { path: ['cmsData', 'customer', 'phone'] }],
  ["$t('DUV2_CLOSE')", { textKey: 'DUV2_CLOSE' }],
  ["$cmsUtils.selectOne('only')", { literal: 'only' }],
  ['', undefined],
  ["'a' + 'b'", undefined],
  ["'a', 'b'", undefined],
  ['"a"', undefined],
  ['cmsData', undefined],
  ['cmsData["phone"]', undefined],
  ['cmsData.phone()', undefined],
  ['window.location', undefined],
  ['$t(cmsData.phone)', undefined],
  ["$t('A', 'B')", undefined],
  ['$t(5)', undefined],
  ["$t('a') + alert('b')", undefined],
  ["$cmsUtils.phoneCall('1')", undefined],
  ["constructor.constructor('alert(1)')()", undefined],
  ['`${alert(1)}`', undefined],
  ['{ a: 1 }', undefined],
  ['() => 1', undefined],
])('the value %s is read as %j', (source, value) => {
  expect(parseValue(source)).toEqual(value)
})

// The text before a value is kept even when it is empty, while a refused value adds no part:
// '{{alert(1)}}x' gives '' and 'x'. Braces that never close stay in the text as written.
it.each([
  ['a {{ 1 }} b', ['a ', { literal: 1 }, ' b']],
  ['{{alert(1)}}x', ['', 'x']],
  ['a {{ 1', ['a {{ 1']],
  ['}} {amount} {{', ['}} {amount} {{']],
])('the text %s is cut into %j', (text, parts) => {
  expect(parseText(text)).toEqual(parts)
})

/**
 * Runs the actions of a source and returns their effects in order. Undefined means the source was
 * refused, an empty list that it was accepted but left no trace here.
 */
const actionsOf = (source: string) => {
  const done: unknown[] = []
  const push = vi.fn()
  provideAnalytics({ push: (goal) => done.push(goal), clickMap: push })
  vi.spyOn(window.location, 'assign').mockImplementation((address) => void done.push(String(address)))
  const actions = parseActions(source)
  actions?.forEach((act) => act((event) => done.push(event), undefined))
  // Later goals must not land in the list of this run, so the recording analytics is replaced.
  provideAnalytics({ push, clickMap: push })
  return actions && done
}

// A semicolon inside quotes does not part two actions, as '+7;(0)' shows. One bad action refuses
// the whole source, even after a good one.
it.each([
  ["$emit('close')", ['close']],
  [" $emit( 'click-link' , $event ) ;", ['click-link']],
  ["$cmsUtils.phoneCall('+7;(0)'); $ymUtils.phoneCall(); $emit('close')", ['tel:+7;(0)', 'zOpenSupportPage', 'close']],
  ['$cmsUtils.phoneCall(112)', ['tel:112']],
  ["$cmsUtils.toggleSelectorClass('((', 'x')", []],
  ['', []],
  ["$emit('update:modelValue')", undefined],
  ["$emit('close', cmsData.phone)", undefined],
  ['$cmsUtils.phoneCall(cmsData.phone)', undefined],
  ["$emit('close') && alert(1)", undefined],
  ["$emit('close'); alert(1)", undefined],
  ["$emit('close') $emit('click')", undefined],
  ["$cmsUtils.constructor('alert(1)')", undefined],
  ['close', undefined],
  ['cmsData.phone = 1', undefined],
])('the action %s does %j', (source, done) => {
  expect(actionsOf(source)).toEqual(done)
})

it('shows, hides and marks parts of the page', () => {
  document.body.innerHTML = '<i class="a hidden"></i><i class="a"></i><b></b>'
  // Each match flips on its own, so the hidden element appears and the visible one hides.
  cmsUtils.toggleBlocksVisibility('.a')
  cmsUtils.toggleSelectorClass('b', 'wide')
  expect(document.body.innerHTML).toBe('<i class="a"></i><i class="a hidden"></i><b class="wide"></b>')
})

it('picks each of the pieces, and an empty one as well', () => {
  const random = vi.spyOn(Math, 'random')
  // Three pieces share the range from 0 to 1, so 0.34, just past one third, falls on the empty
  // middle one.
  const picked = [0, 0.34, 0.99].map((number) => (random.mockReturnValue(number), cmsUtils.selectOne('a||c')))
  expect(picked).toEqual(['a', '', 'c'])
})
