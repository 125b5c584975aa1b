import { keptFor, Refusal } from '../area.ts'
import type { World } from '../world.ts'

/** The current versions of the payment centre's offer and personal-data agreement. */
export const agreementVersions = keptFor((_world: World) => ({ offer: 1, personalData: 1 }))

/** Refuses whoever has accepted other versions than the current ones. */
export function checkAgreements(world: World, acceptedOffer: unknown, acceptedPda: unknown): void {
  const { offer, personalData } = agreementVersions(world)
  if (acceptedOffer !== String(offer)) {
    throw new Refusal('WRONG_OFFER_VERSION', {
      ru: 'Оферта изменилась. Примите её ещё раз',
      en: 'The offer has changed. Accept it again',
    })
  }
  if (acceptedPda !== String(personalData)) {
    throw new Refusal('WRONG_PDA_VERSION', {
      ru: 'Согласие на обработку данных изменилось. Примите его ещё раз',
      en: 'The personal-data agreement has changed. Accept it again',
    })
  }
}
