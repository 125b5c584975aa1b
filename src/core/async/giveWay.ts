import { sleep } from './waiting'

/** Milliseconds of work after which a finger on a slow phone would begin to feel it. */
const longestStretch = 16

/** A slow phone deals with so many larger records in a few milliseconds. */
const itemsPerStep = 25

let stretchBegan = 0

/** Between two steps of long work: once the work has had its stretch, waiting taps and scrolling get their turn. */
export async function giveWay(): Promise<void> {
  if (performance.now() - stretchBegan < longestStretch) return
  await sleep(0)
  stretchBegan = performance.now()
}

/** Works through a list a few items at a time. A short list is done at once. */
export async function inSteps<Item>(items: readonly Item[], take: (part: readonly Item[]) => void): Promise<void> {
  for (let start = 0; start < items.length; start += itemsPerStep) {
    if (start > 0) await giveWay()
    take(items.slice(start, start + itemsPerStep))
  }
}
