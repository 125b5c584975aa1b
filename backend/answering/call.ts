/*
 * Builds the Call that a resolver receives, with its texts and demo files bound to one language.
 */
import { Refusal, type Call } from '../area.ts'
import { isText, say, type Language, type Text } from '../demo.ts'
import type { Session } from '../sessions.ts'
import type { World } from '../world.ts'

const loginNeeded = { ru: 'Войдите, чтобы продолжить', en: 'Log in to go on' }

export function createCall(world: World, session: Session, language: Language, input?: unknown): Call {
  return {
    input,
    session,
    // A getter, so that resolvers which never read the customer also work for visitors; even
    // destructuring it throws the refusal when nobody is logged in.
    get customer() {
      if (!session.customer) throw new Refusal('ACCESS_DENIED', loginNeeded)
      return session.customer
    },
    language,
    world,
    say: (value) => say(value, language),
    demo: (file) => world.demo.said(file, language),
  }
}

export function inLanguage(text: string | Text, language: Language): string {
  return isText(text) ? text[language] : text
}
