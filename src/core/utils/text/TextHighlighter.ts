const defaultClassName = 'highlighted-text'

/** A template's content belongs to a page that is never shown: no image loads and no handler runs meanwhile. */
function parse(html: string): HTMLTemplateElement {
  const template = document.createElement('template')
  template.innerHTML = html
  return template
}

/** The text that a reader sees: marks inside a style sheet or a script would only break it. */
function getTexts(node: Node): Text[] {
  return [...node.childNodes].flatMap((child) => {
    if (child.nodeType === Node.TEXT_NODE) return [child as Text]
    return /^(script|style)$/i.test(child.nodeName) ? [] : getTexts(child)
  })
}

function mark(text: Text, pattern: RegExp, className: string): void {
  // Splitting by a pattern with one group gives the matches at the odd places.
  const pieces = text.data.split(pattern)
  if (pieces.length === 1) return
  const whole = document.createElement('span')
  for (const [index, piece] of pieces.entries()) {
    if (index % 2 === 0) {
      whole.append(piece)
    } else {
      const match = document.createElement('span')
      match.className = className
      match.append(piece)
      whole.append(match)
    }
  }
  text.replaceWith(whole)
}

/** Marks what a customer searched for. The search is plain text; with `splitWords` each word counts on its own. */
export const TextHighlighter = {
  highlight(html: string, search: string, className = defaultClassName, splitWords = false): string {
    if (search === '') return html
    const template = parse(html)
    TextHighlighter.highlightInDom(template.content, search, className, splitWords)
    return template.innerHTML
  },

  highlightInDom(node: Node, search: string, className = defaultClassName, splitWords = false): void {
    const pattern = TextHighlighter.getSearchRegexp(search, splitWords)
    for (const text of getTexts(node)) mark(text, pattern, className)
  },

  isHighlighted(html: string, search: string, splitWords = false): boolean {
    return search === '' || TextHighlighter.isHighlighedInDom(parse(html).content, search, splitWords)
  },

  isHighlighedInDom(node: Node, search: string, splitWords = false): boolean {
    if (search === '') return true
    const pattern = TextHighlighter.getSearchRegexp(search, splitWords)
    return getTexts(node).some(({ data }) => data.search(pattern) >= 0)
  },

  /** The match is the pattern's one group. A search without words matches nothing. */
  getSearchRegexp(search: string, splitWords = false): RegExp {
    const words = (splitWords ? search.split(' ') : [search]).filter((word) => word !== '')
    const alternatives = words.map((word) => word.replace(/[$()*+./?[\\\]^{|}-]/g, '\\$&')).join('|')
    return new RegExp(`(${alternatives || '(?!)'})`, 'gi')
  },
}
