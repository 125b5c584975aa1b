import { sleep } from '@/core/async'
import { isRecord } from '@/core/guards'

/** A slow phone reads so many bytes without a pause that a finger would feel. */
const bytesPerTask = 300_000

const quote = 0x22
const backslash = 0x5c
const openingBrace = 0x7b
const closingBrace = 0x7d

interface RecordPlace {
  start: number
  end: number
  /** Equal bytes have equal sums, but different ones may have them too. */
  sum: number
}

interface KnownRecord {
  bytes: Uint8Array
  record: unknown
}

/** The next object, with all that it holds. */
function findRecord(bytes: Uint8Array, from: number): RecordPlace | undefined {
  let start = from
  let sum = 0
  let depth = 0
  let isInText = false
  for (let index = from; index < bytes.length; index += 1) {
    const byte = bytes[index] ?? 0
    sum = (Math.imul(sum, 31) + byte) | 0
    if (isInText) {
      if (byte === backslash) index += 1
      else if (byte === quote) isInText = false
    } else if (byte === quote) isInText = true
    else if (byte === openingBrace) {
      if (depth === 0) {
        start = index
        sum = 0
      }
      depth += 1
    } else if (byte === closingBrace) {
      depth -= 1
      if (depth === 0) return { start, end: index + 1, sum }
    }
  }
  return undefined
}

function isSame(one: Uint8Array, other: Uint8Array): boolean {
  if (one.length !== other.length) return false
  for (let index = 0; index < one.length; index += 1) if (one[index] !== other[index]) return false
  return true
}

/**
 * Reads a list that comes again and again with few changes: the live list can have two million bytes each time. Only
 * records whose bytes are new are decoded and parsed; the others stay the same objects.
 */
export class RepeatedList {
  private known = new Map<number, KnownRecord>()
  private readonly decoder = new TextDecoder()

  /** Gives the parsed answer. One without records, or that is no JSON, comes as its text. */
  readonly read = async (response: Response): Promise<unknown> => {
    const bytes = new Uint8Array(await response.arrayBuffer())
    try {
      return (await this.parse(bytes)) ?? this.decoder.decode(bytes)
    } catch {
      return this.decoder.decode(bytes)
    }
  }

  private async parse(bytes: Uint8Array): Promise<unknown> {
    if (bytes[0] !== openingBrace) return undefined
    const known = new Map<number, KnownRecord>()
    const records: unknown[] = []
    // The answer with nothing between the braces of its records.
    let frame = ''
    let frameEnd = 0
    let nextPause = 0
    for (let place = findRecord(bytes, 1); place; place = findRecord(bytes, place.end)) {
      const { start, end, sum } = place
      if (start > nextPause) {
        await sleep(0)
        nextPause = start + bytesPerTask
      }
      const own = bytes.subarray(start, end)
      const before = this.known.get(sum)
      const record = before && isSame(before.bytes, own) ? before.record : JSON.parse(this.decoder.decode(own))
      known.set(sum, { bytes: own, record })
      records.push(record)
      frame += this.decoder.decode(bytes.subarray(frameEnd, start + 1))
      frameEnd = end - 1
    }
    if (records.length === 0) return undefined
    this.known = known
    frame += this.decoder.decode(bytes.subarray(frameEnd))
    let filled = 0
    return JSON.parse(frame, (_, value) => (isRecord(value) && filled < records.length ? records[filled++] : value))
  }
}
