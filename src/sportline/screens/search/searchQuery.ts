/** All ASCII punctuation but "@", which stands in the names of matches played away. */
const punctuation = /[!-/:-?[-`{-~]/g

export function normalizeQuery(text: string): string {
  return text.replace(punctuation, ' ').replace(/\s+/g, ' ').trim()
}
