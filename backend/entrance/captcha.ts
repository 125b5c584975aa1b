import { randomUUID } from 'node:crypto'
import type { LoginInput } from '@/api'
import { keptFor, Refusal, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'

const openAnswers = keptFor<World, Set<string>>(() => new Set())

/** An answer that the captcha page hands out to whoever solves it. */
export function issueCaptchaAnswer(world: World): string {
  const answer = randomUUID()
  openAnswers(world).add(answer)
  return answer
}

/** Every answer counts once. */
function takeCaptchaAnswer(world: World, answer: unknown): boolean {
  return typeof answer === 'string' && openAnswers(world).delete(answer)
}

/** Refuses a customer who must solve captchas and has brought no fresh answer. */
export function checkCaptcha(
  { input, world }: Pick<Call<Pick<LoginInput, 'captchaAnswer'>>, 'input' | 'world'>,
  { captchaAtEveryLogin }: Pick<Customer, 'captchaAtEveryLogin'>,
): void {
  if (!captchaAtEveryLogin || takeCaptchaAnswer(world, input.captchaAnswer)) return
  const code = input.captchaAnswer ? 'INVALID_CAPTCHA' : 'CAPTCHA_NEEDED'
  const text = { ru: 'Подтвердите, что вы не робот', en: 'Show that you are not a robot' }
  throw new Refusal(code, text, { captchaType: 'RECAPTCHA' })
}
