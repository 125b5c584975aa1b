/*
 * Compares the marked HTML as a string, which also pins down the wrapping: a text with a match
 * goes into one span, and each match into a span of its own inside it.
 */
import { expect, it } from 'vitest'
import { TextHighlighter } from './TextHighlighter'

const marked = (text: string) => `<span class="highlighted-text">${text}</span>`

// The dot of "a.c" is escaped, so "abc" is no match. An empty search returns the HTML unparsed, so
// the open paragraph is not closed.
it.each([
  {
    search: 'спартак',
    html: '<p>ФК Спартак</p>, СПАРТАК-2',
    result: `<p><span>ФК ${marked('Спартак')}</span></p><span>, ${marked('СПАРТАК')}-2</span>`,
  },
  { search: 'b', html: '1 &lt;b&gt; &amp; 2', result: `<span>1 &lt;${marked('b')}&gt; &amp; 2</span>` },
  { search: 'a.c', html: 'abc <i>A.C</i>', result: `abc <i><span>${marked('A.C')}</span></i>` },
  { search: 'p', html: '<p title="p">x</p><style>p {}</style>', result: '<p title="p">x</p><style>p {}</style>' },
  { search: '', html: '<p>open', result: '<p>open' },
])('marks "$search" in $html', ({ search, html, result }) => {
  expect(TextHighlighter.highlight(html, search)).toBe(result)
  // An empty search counts as highlighted although the HTML stays the same.
  expect(TextHighlighter.isHighlighted(html, search)).toBe(search === '' || result !== html)
})

it('marks each word of a search on its own', () => {
  expect(TextHighlighter.highlight('real vs. Real Sociedad', 'soc  real ', 'hit', true)).toBe(
    '<span><span class="hit">real</span> vs. <span class="hit">Real</span> <span class="hit">Soc</span>iedad</span>',
  )
  // Blanks alone split into empty words, which are dropped, and the pattern then matches nothing.
  expect(TextHighlighter.highlight('a b', '  ', 'hit', true)).toBe('a b')
  expect(TextHighlighter.isHighlighted('a b', 'b a', false)).toBe(false)
  expect(TextHighlighter.isHighlighted('a b', 'b a', true)).toBe(true)
})
