import { randomUUID } from 'node:crypto'
import { keptFor } from './area.ts'
import type { World } from './world.ts'

const openAnswers = keptFor<World, Set<string>>(() => new Set())

/** An answer that the captcha page hands out to whoever solves it. */
export function issueCaptchaAnswer(world: World): string {
  const answer = randomUUID()
  openAnswers(world).add(answer)
  return answer
}

/** Every answer counts once. */
export function takeCaptchaAnswer(world: World, answer: unknown): boolean {
  return typeof answer === 'string' && openAnswers(world).delete(answer)
}
