export interface GqlDocument {
  /** The document as it is sent. */
  readonly query: string
  readonly operationName: string
  /** True for a write. Every document is of the kind query, so only its root field tells. */
  readonly mutation: boolean
}

const known = new Map<string, GqlDocument>()

/** Documents are constants, so each is read once. */
export function readDocument(text: string): GqlDocument {
  let document = known.get(text)
  if (!document) {
    const query = sendFragmentsOnce(text.trim().replace(/\s+/g, ' '))
    document = {
      query,
      operationName: /\bquery\s+(\w+)/.exec(query)?.[1] ?? '',
      mutation: /\bmutations\b/.test(query),
    }
    known.set(text, document)
  }
  return document
}

/** Request functions append the fragments of fragments too, so that one definition can come several times. */
function sendFragmentsOnce(text: string): string {
  if (!text.includes('fragment')) return text
  const definitions = new Set<string>()
  let operation = ''
  let start = 0
  let depth = 0
  for (const { 0: brace, index } of text.matchAll(/[{}]/g)) {
    depth += brace === '{' ? 1 : -1
    if (depth > 0) continue
    const definition = text.slice(start, index + 1).trim()
    if (definition.startsWith('fragment ')) definitions.add(definition)
    else operation += definition
    start = index + 1
  }
  return [operation, ...definitions].join(' ')
}
