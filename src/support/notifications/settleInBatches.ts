const batchSize = 5

/** Runs the action on five items at a time, in their order. A failure stops nothing and is not passed on. */
export async function settleInBatches<Item>(
  items: readonly Item[],
  action: (item: Item) => Promise<unknown>,
): Promise<void> {
  const waiting = [...items]
  while (waiting.length > 0) await Promise.allSettled(waiting.splice(0, batchSize).map(action))
}
