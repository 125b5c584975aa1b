const htmlEscapes: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#x27;',
  '/': '&#x2F;',
}

const jsonEscapes: Readonly<Record<string, string>> = {
  '\b': '\\b',
  '\f': '\\f',
  '\n': '\\n',
  '\r': '\\r',
  '\t': '\\t',
}

function escapeSpecialCharacters(text: string): string
function escapeSpecialCharacters(text: string | null | undefined): string | null | undefined
function escapeSpecialCharacters(text: string | null | undefined) {
  return text && text.replace(/[&<>"'/]/g, (character) => htmlEscapes[character] ?? character)
}

export const StringUtils = {
  escapeSpecialCharacters,

  /** For a string inside a JSON document that stands in the page's HTML. Backslashes stay as they are. */
  escapeSpecialCharactersForJSON(text: string | null | undefined): string {
    if (!text) return ''
    return escapeSpecialCharacters(text.replace(/[\b\f\n\r\t]/g, (character) => jsonEscapes[character] ?? character))
  },

  /** "/bets/" becomes "/bets" and "/bets/?a=1" becomes "/bets?a=1"; the root keeps its slash. */
  removeTrailingSlashFromUrl(url: string): string {
    if (url.length <= 1) return url
    if (url.endsWith('/')) return url.slice(0, -1)
    const shorter = url.replace('/?', '?')
    return shorter.startsWith('?') ? `/${shorter}` : shorter
  },

  /** Keeps a phone number on one line. */
  useUnbreakableCharacters(text: string): string {
    return text.replaceAll(' ', '\u00A0').replaceAll('-', '\u2011')
  },

  kebabCaseToCamelCase(text: string): string {
    return text.replace(/-(.)/g, (_, character: string) => character.toUpperCase())
  },
}
