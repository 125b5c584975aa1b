import { createRandom, pick } from '../../backend/random.ts'
import type { Form, Kind, Wish } from './kinds'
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
  const struck = Array.from({ length: pick([1, 1, 2, 4, 5], random) }, () => pick(Object.keys(mishaps), random))
  return random() < 0.3 ? ['none', ...struck] : struck
}

/** What is wrong when the customer is told this, and the books hold what they want so many times. */
function findFault(told: Told, count: number): string | undefined {
  if (count > 1) return `was carried out ${count} times`
  if (told === 'done' && count === 0) return 'was called done, and was not'
  if (told === 'refused' && count === 1) return 'was called refused, and was carried out'
  return undefined
}

/** The customers of a phone have one intention after the other. Gives the stories of those that went wrong. */
export async function tryOut(phone: Phone, kind: Kind, { seed, intentions }: { seed: number; intentions: number }) {
  const random = (phone.random = createRandom(seed))
  const faults: string[] = []
  /** How often the customers have looked into their history, where they see everything that they have done. */
  let looks = 0
  /** The last one of each wish: what it has left open may turn up in the next. */
  const stories = new Map<Wish, readonly string[]>()

  /** Tries until the customer knows that it is done: they were told so, or have looked into their history. */
  async function carryOut(name: string, wish: Wish, isWithinAnother = false): Promise<void> {
    const story: string[] = []
    const note = (event: string) => void story.push(event)
    const storyBefore = stories.get(wish) ?? []
    stories.set(wish, story)
    const others = kind.wishes.filter((other) => other !== wish)
    const report = (fault: string) =>
      faults.push([`Intention ${name} (${wish}) ${fault}:`, ...story, '- The one before:', ...storyBefore].join('\n  '))

    phone.leave()
    phone.refill()
    kind.prepare?.(phone, wish)
    const countBefore = kind.count(phone, wish)
    let lastCount = 0
    let hasIgnoredNotice = false

    /** Whether that ends the intention. */
    function hear(told: Told): boolean {
      const count = kind.count(phone, wish) - countBefore
      if (told !== 'nothing' || count !== lastCount) note(`is told "${told}", and the books hold it ${count} times`)
      lastCount = count
      const fault = findFault(told, count)
      if (fault) report(fault)
      if (fault || told === 'done') return true
      // Many close the first notice unread and try again; the second they believe.
      if (told === 'unknown' && !hasIgnoredNotice && random() < 0.5) {
        hasIgnoredNotice = true
        note('does not look')
        return false
      }
      if (told === 'nothing' || told === 'refused') return false
      looks += 1
      return count === 1
    }

    let form: Form | undefined
    let visit = 0
    for (let tries = 1; tries <= mostTries; tries += 1) {
      phone.note = note
      await phone.logIn()
      if (!form || visit !== phone.visit) form = await kind.open(phone, wish)
      visit = phone.visit
      // What has come meanwhile may wait there.
      if (tries > 1 && hear(await form.read())) return

      // The connection gets better in the end.
      const struck = random() < (tries < 6 ? 0.6 : 0.1) ? drawMishaps(random) : []
      const taps = random() < 0.2 ? 2 : 1
      note(`presses${taps === 2 ? ' twice' : ''}${struck.length > 0 ? `, with ${struck.join(', ')}` : ''}`)
      phone.strike(kind.operations, struck)
      await form.press(taps)
      if (hear(await form.read())) return
      if (random() < 0.5) {
        note('waits')
        await phone.receiveLate()
        if (hear(await form.read())) return
        // The server may have asked for a delay.
        await phone.app.pass(2000)
        if (hear(await form.read())) return
      }

      const isFree = !isWithinAnother && !form.isBlocked?.()
      if (isFree && others.length > 0 && random() < 0.1) {
        note('does another first')
        const looksBefore = looks
        await carryOut(`${name}, within it`, pick(others, random), true)
        phone.leave()
        if (looks > looksBefore && hear('earlier')) return
      } else if (isFree && random() < 0.05) {
        note('lends the phone to somebody who wants the same')
        await phone.passOn()
        await carryOut(`${name}, by another customer`, wish, true)
        await phone.passOn()
      } else {
        const pause = pick(Object.keys(pauses), random)
        note(pause)
        await pauses[pause]?.(phone)
      }
      await phone.receiveLate()
      if (hear(await (visit === phone.visit ? form.read() : phone.readDialogs()))) return
    }
    report(`was not carried out in ${mostTries} tries`)
  }

  for (let number = 1; number <= intentions; number += 1) await carryOut(String(number), pick(kind.wishes, random))
  return faults
}
