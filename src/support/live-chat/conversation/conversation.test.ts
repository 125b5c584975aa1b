/*
 * Checks how a conversation's texts and files are prepared for display. `write` folds the pieces
 * from `readMessage` into one string, so that each row can state its expectation as plain text.
 * The mounted component then shows which attributes reach a real link, and the last two tables
 * cover file names and images.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { formattedFileName, isImageFile } from './chatFiles'
import LiveChatMessage from './LiveChatMessage.vue'
import { readMessage, type MessagePiece } from './messageMarkup'

/** Links as [text](address), the FAQ link as {text}, a line break as ¶. */
const write = (pieces: MessagePiece[]): string =>
  pieces
    .map((piece) => {
      // Links and the FAQ link hold pieces of their own, hence the recursion; text and breaks end
      // it.
      if (piece.kind === 'text') return piece.text
      if (piece.kind === 'break') return '¶'
      return piece.kind === 'faq' ? `{${write(piece.pieces)}}` : `[${write(piece.pieces)}](${piece.href})`
    })
    .join('')

// A break is added before the newline characters, which stay in the text. Unknown tags vanish but
// their content remains, and a link with a refused address leaves just its words. In the row with
// `&LT;a`, entities are decoded before tags are read, and the bare address beside the finished
// link stays plain text.
it.each([
  ['a\r\nb\nc', 'a¶\r\nb¶\nc'],
  ['a < b &amp; c', 'a < b & c'],
  ['See https://a.test/x.', 'See [https://a.test/x.](https://a.test/x.)'],
  ['See HTTPS://a.test/x!', 'See [HTTPS://a.test/x](HTTPS://a.test/x)!'],
  ['https://a.test/?a=1&copy=2', '[https://a.test/?a=1&copy=2](https://a.test/?a=1&copy=2)'],
  ['https://a.test/file://x', '[https://a.test/https://x](https://a.test/https://x)'],
  ['xhttps://a.test', 'xhttps://a.test'],
  ['https://a.test/?to=me@b.org', '[https://a.test/?to=me@b.org](https://a.test/?to=me@b.org)'],
  ['me@b.co.uk', '[me@b.co](mailto:me@b.co).uk'],
  ['me@b-c.org', 'me@b-c.org'],
  ['&LT;a href="/rules"&gt;Rules&lt;/a&gt; https://a.test', '[Rules](/rules) https://a.test'],
  ['<a href="javascript:alert(1)">a</a><a href="//evil.test">b</a><a href="/\\evil.test">c</a>', 'abc'],
  ['<b onclick="x()">bold</b><img src=x onerror=x()> {{ 1 + 1 }}', 'bold {{ 1 + 1 }}'],
  ['<VButton @click="$cmsUtils.phoneCall(1)">Call</VButton><script>x()</script>', 'Callx()'],
  ['Read <span class="cms-contact__chat--link">the <b>FAQ</b></span>.', 'Read {the FAQ}.'],
])('reads %j', (text, expected) => {
  expect(write(readMessage(text))).toBe(expected)
})

it('draws a link with nothing but its address and target', () => {
  const text = '<a href="https://a.test" target="_blank" onclick="x()" style="top:0">here</a>'
  const attributes = mount(LiveChatMessage, { props: { text } }).get('a').attributes()
  expect(attributes).toMatchObject({ href: 'https://a.test', target: '_blank', rel: 'noopener noreferrer' })
  expect(Object.keys(attributes).filter((name) => /^(on|style)/.test(name))).toEqual([])
})

// The limit is inclusive: 16 digits and `.jpeg` make 21 characters and stay whole, while one digit
// more shortens the name. Without an extension, all 17 kept characters come from the beginning.
it.each([
  ['0123456789012345.jpeg', '0123456789012345.jpeg'],
  ['01234567890123456.jpeg', '0123456789012...jpeg'],
  ['a name without any extension', 'a name without an...'],
  ['abc.0123456789012345678', 'abc.01234567890123456...0123456789012345678'],
])('shortens the file name %s', (name, expected) => {
  expect(formattedFileName(name)).toBe(expected)
})

// The name is `a.png` in every row, so the URL alone decides: its extension counts by case, and
// its scheme must be a web one.
it.each([
  ['https://a.test/a.png', true],
  ['https://a.test/a.PNG', false],
  ['file:///a.png', false],
])('takes %s for an image: %s', (url, expected) => {
  expect(isImageFile({ url, name: 'a.png' })).toBe(expected)
})
