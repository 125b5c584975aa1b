import { expect, it } from 'vitest'
import { kinds } from './kinds'
import { usePhone } from './phone'
import { tryOut } from './trial'

/** Kinds that still fail. Whoever mends one takes it off this list. */
const knownToFail: readonly string[] = [
  'deposits with a saved card',
  'withdrawals',
  'orders in the bonus shop',
  'exchanges of points',
  'transfers of bonuses',
  'transfers from the bonus wallet',
]

const phone = usePhone()
const isLong = process.env['npm_lifecycle_event'] === 'trial'
const intentions = isLong ? 300 : 80
const seed = Number(process.env['TRIAL_SEED'] ?? (isLong ? Date.now() % 1_000_000 : 1))

for (const kind of kinds) {
  const test = knownToFail.includes(kind.name) && !isLong ? it.fails : it
  test(`${kind.name} happen once, and the customer hears the truth`, { timeout: 600_000 }, async () => {
    const faults = await tryOut(phone, kind, { seed, intentions })
    const rate = `${faults.length} of ${intentions} with TRIAL_SEED=${seed}`
    expect(faults, `${rate}\n\n${faults.join('\n\n')}\n`).toHaveLength(0)
  })
}
