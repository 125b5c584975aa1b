import { createRandom, pick } from '../../backend/random.ts'
import type { Kind, Wish } from './kinds'
import { mishaps } from './mishaps'
import type { Phone, Told } from './phone'

/** What people do before they try again. */
const pauses: Readonly<Record<string, (phone: Phone) => unknown>> = {
  'tries again': () => {},
  'opens the page anew': (phone) => phone.leave(),
  'starts the application anew': (phone) => phone.restart(),
  'logs out': (phone) => phone.logOut(),
  'comes back after two minutes': (phone) => phone.wait(2),
  'comes back after a quarter of an hour': (phone) => phone.wait(15),
  'is logged out by the server': (phone) => phone.app.backend.world.sessions.end(),
}

const mostTries = 15

/** Some payments take two requests, and the first may get through. Others the client repeats three times by itself. */
function drawMishaps(random: () => number): string[] {
  const isFirstWell = random() < 0.3
  const struck = Array.from({ length: pick([1, 1, 2, 4, 5], random) }, () => pick(Object.keys(mishaps), random))
  return isFirstWell ? ['all is well', ...struck] : struck
}

/** What is wrong when the customer is told this, and the books hold what they want so many times. */
function findFault(told: Told, count: number): string | undefined {
  if (count > 1) return `was carried out ${count} times`
  if (told === 'done' && count === 0) return 'was called done, and was not'
  if (told === 'refused' && count === 1) return 'was called refused, and was carried out'
  return undefined
}

/** A customer has one intention after the other. Gives the stories of those that went wrong. */
export async function tryOut(phone: Phone, kind: Kind, { seed, intentions }: { seed: number; intentions: number }) {
  const random = (phone.random = createRandom(seed))
  const faults: string[] = []
  /** The last one of each wish: what it has left open may turn up in the next. */
  const stories = new Map<Wish, readonly string[]>()

  /** Tries until the customer knows that it is done: they were told so, or have looked into their history. */
  async function carryOut(name: string, wish: Wish, isWithinAnother = false): Promise<void> {
    const story: string[] = []
    const note = (event: string) => void story.push(event)
    const storyBefore = stories.get(wish) ?? []
    stories.set(wish, story)
    const report = (fault: string) =>
      faults.push([`Intention ${name} (${wish}) ${fault}:`, ...story, '- The one before:', ...storyBefore].join('\n  '))

    phone.leave()
    phone.refill()
    kind.prepare?.(phone, wish)
    const countBefore = kind.count(phone, wish)
    let visit: number | undefined
    let press: () => Promise<Told>
    let hasIgnoredHistory = false

    for (let tries = 1; tries <= mostTries; tries += 1) {
      phone.note = note
      if (!phone.isLoggedIn) await phone.logIn()
      if (visit !== phone.visit) {
        press = await kind.open(phone, wish)
        visit = phone.visit
      }
      // The connection gets better in the end.
      const struck = random() < (tries < 6 ? 0.6 : 0.1) ? drawMishaps(random) : []
      phone.taps = random() < 0.2 ? 2 : 1
      note(`presses${phone.taps === 2 ? ' twice' : ''}${struck.length > 0 ? `: ${struck.join(', ')}` : ''}`)
      const told = await phone.struckBy(kind.operation, struck, press!)
      const count = kind.count(phone, wish) - countBefore
      note(`is told "${told}", and the books hold it ${count} times`)

      const fault = findFault(told, count)
      if (fault) return void report(fault)
      if (told === 'done') return
      if (told === 'look') {
        // Many close the first such notice and try again; the second they believe.
        if (hasIgnoredHistory || random() < 0.5) {
          if (count === 1) return
        } else {
          hasIgnoredHistory = true
          note('does not look')
        }
      }

      if (random() < 0.1 && !isWithinAnother) {
        note('does another first')
        await carryOut(
          `${name}, within it`,
          pick(
            kind.wishes.filter((other) => other !== wish),
            random,
          ),
          true,
        )
        phone.leave()
      } else {
        const pause = pick(Object.keys(pauses), random)
        note(pause)
        await pauses[pause]?.(phone)
      }
    }
    report(`was not carried out in ${mostTries} tries`)
  }

  for (let number = 1; number <= intentions; number += 1) await carryOut(String(number), pick(kind.wishes, random))
  return faults
}
