/**
 * Every start loads the long list of text keys. Sorted keys begin alike, so the build writes an underscore in place of
 * each word that a key shares with the one above it: "DUV2_ADD_KEY", "DUV2_ADD_PHOTO" become "DUV2_ADD_KEY", "__PHOTO".
 */
export function packKeys(keys: readonly string[]): string[] {
  return keys.map((key, index) => {
    const words = key.split('_')
    const above = keys[index - 1]?.split('_') ?? []
    const firstOwn = words.findIndex((word, place) => word !== above[place] || place === words.length - 1)
    return '_'.repeat(firstOwn) + words.slice(firstOwn).join('_')
  })
}

/** Takes a list that was never packed as well. */
export function unpackKeys(lines: readonly string[]): string[] {
  let words: string[] = []
  return lines.map((line) => {
    const own = line.replace(/^_+/, '')
    words = [...words.slice(0, line.length - own.length), ...own.split('_')]
    return words.join('_')
  })
}
