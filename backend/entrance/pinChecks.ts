import type { PinCodePlace } from '@/api'
import { keptFor, Refusal, type Call } from '../area.ts'
import type { Session } from '../sessions.ts'

const validFor = 5 * 60_000

/** The last time that the customer entered the PIN code. Creating one counts for any place. */
const lastCheck = keptFor((_session: Session): { at?: number; place?: PinCodePlace | undefined } => ({}))

export function notePinCheck({ session, world }: Call, place?: PinCodePlace): void {
  Object.assign(lastCheck(session), { at: world.now(), place })
}

/** For operations behind the PIN code, if the customer has one. A check serves one operation. */
export function takePinCheck({ session, customer, world }: Call, place: PinCodePlace): void {
  if (!customer.pinCode) return
  const check = lastCheck(session)
  if (check.at === undefined || world.now() - check.at > validFor || (check.place ?? place) !== place) {
    throw new Refusal('PIN_CODE_VERIFICATION_NEEDED', { ru: 'Введите PIN-код', en: 'Enter your PIN code' })
  }
  delete check.at
}
