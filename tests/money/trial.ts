import { createRandom, pick } from '../../backend/random.ts'
import type { Form } from './forms'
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

/** Something that a customer wants once. They try until they know that it is done. */
class Intention {
  fault: string | undefined
  /** Into the history, where the customer sees everything that they have done. */
  hasLooked = false
  readonly story: string[] = []
  private isOver = false
  private isFirstNotice = true
  private lastCount = 0
  private readonly countBefore: number
  private form: Form | undefined
  private visit = 0

  constructor(
    private readonly phone: Phone,
    private readonly kind: Kind,
    private readonly wish: Wish,
  ) {
    phone.leave()
    phone.refill()
    kind.prepare?.(phone, wish)
    this.countBefore = kind.count(phone, wish)
  }

  /** `carryOutAnother` serves for what comes in between. */
  async carryOut(carryOutAnother?: (wish: Wish) => Promise<Intention>): Promise<void> {
    const { random } = this.phone
    for (let tries = 1; tries <= mostTries && !this.isOver; tries += 1) {
      this.phone.note = (event) => void this.story.push(event)
      // The connection gets better in the end.
      const form = await this.tryOnce(random() < (tries < 6 ? 0.6 : 0.1))
      if (this.isOver) return
      if (carryOutAnother && !form.isBlocked?.() && random() < 0.15) await this.letAnotherPass(form, carryOutAnother)
      else await this.pause(form)
    }
    if (!this.isOver) this.fault = `was not carried out in ${mostTries} tries`
  }

  private async tryOnce(isConnectionBad: boolean): Promise<Form> {
    const { phone, kind } = this
    await phone.logIn()
    const form = this.form && this.visit === phone.visit ? this.form : await kind.open(phone, this.wish)
    this.form = form
    this.visit = phone.visit
    // What has come meanwhile may wait there.
    this.hear(await form.read())
    if (this.isOver) return form

    const struck = isConnectionBad ? drawMishaps(phone.random) : []
    const taps = phone.random() < 0.2 ? 2 : 1
    phone.note(`presses${taps === 2 ? ' twice' : ''}${struck.length > 0 ? `, with ${struck.join(', ')}` : ''}`)
    phone.strike(kind.operations, struck)
    await form.press(taps)
    this.hear(await form.read())
    if (!this.isOver && phone.random() < 0.5) await this.wait(form)
    return form
  }

  private async wait(form: Form): Promise<void> {
    this.phone.note('waits')
    await this.phone.receiveLate()
    this.hear(await form.read())
    if (this.isOver) return
    // The server may have asked for a delay.
    await this.phone.app.pass(2000)
    this.hear(await form.read())
  }

  private async pause(form: Form): Promise<void> {
    const { phone } = this
    const pause = pick(Object.keys(pauses), phone.random)
    phone.note(pause)
    await pauses[pause]?.(phone)
    await phone.receiveLate()
    // A page that was left shows nothing more, but a dialog stands on every page.
    this.hear(await (this.visit === phone.visit ? form.read() : phone.readDialogs()))
  }

  /** The customer wants something else first, or another customer of the phone wants the same. */
  private async letAnotherPass(form: Form, carryOutAnother: (wish: Wish) => Promise<Intention>): Promise<void> {
    await this.wait(form)
    if (this.isOver) return
    const { phone, kind, wish } = this
    const others = kind.wishes.filter((other) => other !== wish)
    if (others.length > 0 && phone.random() < 0.6) {
      phone.note('does another first')
      const { hasLooked } = await carryOutAnother(pick(others, phone.random))
      if (hasLooked) this.look()
    } else {
      phone.note('lends the phone to somebody who wants the same')
      await phone.passOn()
      await carryOutAnother(wish)
      await phone.passOn()
    }
  }

  private hear(told: Told): void {
    const count = this.count()
    if (told !== 'nothing' || count !== this.lastCount) this.story.push(`is told "${told}"; done ${count} times`)
    this.lastCount = count
    this.fault = findFault(told, count)
    this.isOver = this.fault !== undefined || told === 'done'
    // Many close the first notice unread and try again at once.
    const isIgnored = told === 'unknown' && this.isFirstNotice && this.phone.random() < 0.5
    if (isIgnored) this.story.push('does not look')
    else if (told === 'unknown' || told === 'earlier') this.look()
    if (told === 'unknown') this.isFirstNotice = false
  }

  private look(): void {
    this.hasLooked = true
    this.isFirstNotice = false
    this.isOver ||= this.count() === 1
  }

  private count(): number {
    return this.kind.count(this.phone, this.wish) - this.countBefore
  }
}

/** The customers of a phone have one intention after the other. Gives the stories of those that went wrong. */
export async function tryOut(phone: Phone, kind: Kind, { seed, intentions }: { seed: number; intentions: number }) {
  phone.random = createRandom(seed)
  const faults: string[] = []
  /** The last one of each wish: what it has left open may turn up in the next. */
  const stories = new Map<Wish, readonly string[]>()

  async function carryOut(name: string, wish: Wish, isWithinAnother = false): Promise<Intention> {
    // News of the last one must not be taken for news of this one.
    await phone.receiveLate()
    await phone.app.pass(2000)
    await phone.readDialogs()
    const intention = new Intention(phone, kind, wish)
    const { story } = intention
    const storyBefore = stories.get(wish) ?? []
    stories.set(wish, story)
    await intention.carryOut(isWithinAnother ? undefined : (other) => carryOut(`within ${name}`, other, true))
    const { fault } = intention
    if (fault) {
      faults.push([`Intention ${name} (${wish}) ${fault}:`, ...story, '- The one before:', ...storyBefore].join('\n  '))
    }
    return intention
  }

  for (let number = 1; number <= intentions; number += 1)
    await carryOut(String(number), pick(kind.wishes, phone.random))
  return faults
}
