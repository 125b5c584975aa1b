/*
 * Checks the mask functions through pictures of a field, in which the caret and the selection are
 * drawn into the text. One helper turns such a picture into text and positions, the other draws a
 * result in the same way, so that digits and caret are compared in one string. The tables go from
 * plain formatting to edits by key and clipboard, then to changes the browser has already made.
 */
import { expect, it } from 'vitest'
import { applyInputMask, applyMaskedEdit, fillInputMask, readMaskedText } from './mask'

/**
 * Ten slots behind an opening bracket. The shorter pattern has four and begins with a slot, so its
 * caret can stand at 0 with no fixed character after it.
 */
const phone = '(999) 999-99-99'
const short = '99/99'

/** "12|/34" is a text with its caret, "1[2/]34" one with a selection. */
function read(marked: string) {
  // The first mark has nothing removed before it, so its index is already the position in the
  // clean text.
  const positionStart = marked.search(/[|[]/)
  const text = marked.replace(/[|[\]]/g, '')
  // The opening bracket stands before the closing one and shifts it by one. In "1[2/]34" the marks
  // are at 1 and 4, which selects 1 to 3 of "12/34". A lone caret has equal ends.
  const positionEnd = marked.includes(']') ? marked.indexOf(']') - 1 : positionStart
  return { text, positionStart, positionEnd }
}
/**
 * The value holds bare digits, while the position counts in the formatted text, so the mask is
 * applied before the caret is drawn.
 */
function show({ value, position }: { value: string; position: number }, pattern: string) {
  const text = applyInputMask(value, { pattern })
  return `${text.slice(0, position)}|${text.slice(position)}`
}

// Blanks and signs such as "+" are skipped, but a letter ends the text: "1a34" stops at "1".
// Digits beyond the last slot are dropped.
it.each([
  { value: '9123', pattern: phone, text: '(912) 3' },
  { value: '912', pattern: phone, text: '(912' },
  { value: '+9 1', pattern: phone, text: '(91' },
  { value: '12345', pattern: short, text: '12/34' },
  { value: '1a34', pattern: short, text: '1' },
  { value: '', pattern: short, text: '' },
])('writes "$value" into $pattern as "$text"', ({ value, pattern, text }) => {
  expect(applyInputMask(value, { pattern })).toBe(text)
})

// Without a placeholder free slots show "X". A single character fills the free slots, and a longer
// text is a picture, cut where the value ends: behind "12.03" there remains ".YYYY".
it.each([
  { value: '', mask: { pattern: short }, picture: 'XX/XX' },
  { value: '1', mask: { pattern: short, placeholder: '_' }, picture: '1_/__' },
  { value: '1203', mask: { pattern: '99.99.9999', placeholder: 'DD.MM.YYYY' }, picture: '12.03.YYYY' },
])('shows $picture for "$value"', ({ value, mask, picture }) => {
  expect(fillInputMask(value, mask)).toBe(picture)
})

// Deleting without a selected digit takes the digit behind the caret: "12|/34" loses its 3. The
// selected blank in "(912)[ ]345" has three digits before either end, so it counts as such a
// caret.
it.each([
  {
    what: 'a pasted number that is too long',
    before: '|',
    pattern: phone,
    data: '98765432101',
    after: '(987) 654-32-10|',
  },
  { what: 'a pasted text between digits', before: '1|', pattern: short, data: '98 76', after: '19/87|' },
  { what: 'a digit over everything', before: '[12/34]', pattern: short, data: '7', after: '7|' },
  { what: 'a digit behind the last slot', before: '12/34|', pattern: short, data: '5', after: '12/34|' },
  { what: 'deleting a selection', before: '1[2/3]4', pattern: short, data: null, after: '1|4' },
  { what: 'deleting before a slash', before: '12|/34', pattern: short, data: null, after: '12|/4' },
  { what: 'deleting a fixed character', before: '(912)[ ]345', pattern: phone, data: null, after: '(912)| 45' },
])('edits by key and clipboard: $what', ({ before, pattern, data, after }) => {
  // The names that read returns for the selection are those applyMaskedEdit expects, so the rest
  // is passed on as it is.
  const { text: oldValue, ...selection } = read(before)
  expect(show(applyMaskedEdit({ oldValue, ...selection, pattern, data }), pattern)).toBe(after)
})

// What the browser itself has made of the text, as after most keys of a phone.
it.each([
  { what: 'a digit behind a full group', held: '12', changed: '123|', pattern: short, after: '12/3|' },
  { what: 'a digit in a full field', held: '12/34', changed: '19|2/34', pattern: short, after: '19|/23' },
  { what: 'a digit equal to its neighbours', held: '11/11', changed: '11|1/11', pattern: short, after: '11|/11' },
  { what: 'a letter behind the slash', held: '12/34', changed: '12/ж|34', pattern: short, after: '12/|34' },
  {
    what: 'a composed digit that is held already',
    held: '(912) 834-56-7',
    changed: '(912) 8|345-67',
    pattern: phone,
    after: '(912) 8|34-56-7',
  },
  {
    what: 'a number filled in by the browser',
    held: '1',
    changed: '+79123456789|',
    pattern: phone,
    after: '(791) 234-56-78|',
  },
  {
    what: 'a deleted digit',
    held: '(912) 345-67-89',
    changed: '(912) 34|-67-89',
    type: 'deleteContentBackward',
    pattern: phone,
    after: '(912) 34|6-78-9',
  },
  {
    what: 'a deleted slash',
    held: '12/34',
    changed: '12|34',
    type: 'deleteContentBackward',
    pattern: short,
    after: '1|3/4',
  },
  {
    what: 'a slash deleted from before it',
    held: '12/34',
    changed: '12|34',
    type: 'deleteContentForward',
    pattern: short,
    after: '12|/4',
  },
  {
    what: 'a deleted bracket before all digits',
    held: '(912',
    changed: '|912',
    type: 'deleteContentBackward',
    pattern: phone,
    after: '|(912',
  },
])('reads a change of the browser: $what', ({ held, changed, type, pattern, after }) => {
  // The changed texts are marked with a caret and no selection, so the end position is not needed.
  const { text, positionStart: caret } = read(changed)
  // With equal digits the type of input decides. For "12|34" from "12/34", deleting backward
  // removes the 2 and gives "1|3/4", while deleting forward removes the 3 and gives "12|/4".
  expect(show(readMaskedText({ text, caret, inputType: type, oldValue: held, pattern }), pattern)).toBe(after)
})
