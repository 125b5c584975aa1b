import { expect, it } from 'vitest'
import { kinds } from './kinds'
import { usePhone } from './phone'
import { tryOut } from './trial'

const phone = usePhone()
const isLong = process.env['npm_lifecycle_event'] === 'trial'
const intentions = isLong ? 300 : 60
const seed = Number(process.env['TRIAL_SEED'] ?? (isLong ? Date.now() % 1_000_000 : 1))

it.each(kinds)('$name happen once, and the customer hears the truth', { timeout: 600_000 }, async (kind) => {
  const faults = await tryOut(phone, kind, { seed, intentions })
  const rate = `${faults.length} of ${intentions} with TRIAL_SEED=${seed}`
  expect(faults, `${rate}\n\n${faults.join('\n\n')}\n`).toHaveLength(0)
})
