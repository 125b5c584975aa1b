/*
 * Puts each kind of operation through a long row of intentions on one shared phone, and passes
 * when no intention ends with a fault. A single case beside it sends an equal withdrawal through
 * two systems.
 */
import { expect, it } from 'vitest'
import { createRandom } from '../../backend/random.ts'
import { kinds, twoSystems } from './kinds'
import { usePhone } from './phone'
import { tryOut } from './trial'

const phone = usePhone()
const isLong = process.env['npm_lifecycle_event'] === 'trial'
const intentions = isLong ? 300 : 60
/**
 * A short run has seed 1 and so repeats itself. A long one draws its seed from the clock, and
 * TRIAL_SEED brings a reported run back.
 */
const seed = Number(process.env['TRIAL_SEED'] ?? (isLong ? Date.now() % 1_000_000 : 1))

it.each(kinds)('$name happen once, and the customer hears the truth', { timeout: 600_000 }, async (kind) => {
  const faults = await tryOut(phone, kind, { seed, intentions })
  const rate = `${faults.length} of ${intentions} with TRIAL_SEED=${seed}`
  expect(faults, `${rate}\n\n${faults.join('\n\n')}\n`).toHaveLength(0)
})

// In the trial it would only send the customer to the history once more.
it('takes no payment for a repeat of an equal one by another system', async () => {
  // Replaces the generator that the trials above have left in the shared phone.
  phone.random = createRandom(1)
  await phone.logIn()
  phone.refill()
  const withdraw = async (system: string) => {
    const form = await twoSystems.open(phone, system)
    await form.press(1)
    return form.read()
  }
  phone.strike(
    twoSystems.operations,
    Array.from({ length: 9 }, () => 'answer lost'),
  )
  expect(await withdraw('wallet')).toBe('unknown')
  phone.strike([], [])
  expect(await withdraw('phone')).toBe('done')
})
