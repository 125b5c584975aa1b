/** "add add-photo" gives { ADD: 'add', ADD_PHOTO: 'add-photo' }. */
export const unpackMembers = (values: string): Record<string, string> =>
  Object.fromEntries(values.split(' ').map((value) => [value.toUpperCase().replaceAll('-', '_'), value]))

/**
 * Each key begins with one comma for each last part of the key before that it does not have, and one more. This runs
 * before the first question to the server, so it is written for speed.
 */
export function unpackKeys(packed: string): string {
  const keys: string[] = []
  /** The beginnings of the last key, by the number of their parts. */
  const beginnings = ['']
  let length = 0
  let dropped = -1
  for (const rest of packed.toUpperCase().split(',')) {
    if (!rest) {
      dropped++
      continue
    }
    length -= dropped
    dropped = 0
    const beginning = beginnings[length] ?? ''
    keys.push(beginning + rest)
    for (let end = rest.indexOf('_'); end !== -1; end = rest.indexOf('_', end + 1)) {
      beginnings[++length] = beginning + rest.slice(0, end + 1)
    }
    beginnings[++length] = `${beginning}${rest}_`
  }
  return keys.join(' ')
}
