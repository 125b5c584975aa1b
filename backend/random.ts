/** Repeatable random numbers from 0 up to 1: one seed always gives the same row. */
export function createRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}

/** A whole number below the limit that always belongs to this text. */
export function numberFor(text: string, limit: number): number {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++) hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  return (hash >>> 0) % limit
}

/** One of the items, which must not be none. */
export function pick<Item>(items: readonly Item[], random: () => number): Item {
  return items[Math.floor(random() * items.length)] as Item
}

/** All items in an order drawn by lot; the heavier an item, the likelier it comes early. */
export function shuffle<Item>(items: readonly Item[], random: () => number, weightOf = (_item: Item) => 1): Item[] {
  return items
    .map((item) => ({ item, wait: -Math.log(1 - random()) / weightOf(item) }))
    .sort((one, other) => one.wait - other.wait)
    .map(({ item }) => item)
}

/** Each name as often as its number says: the lots to pick from or to shuffle. */
export function spread<Name extends string>(counts: Partial<Record<Name, number>>): Name[] {
  return (Object.entries(counts) as [Name, number][]).flatMap(([name, count]) => Array<Name>(count).fill(name))
}
