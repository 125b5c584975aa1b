/*
 * Answers the query for the two agreements of the payment centre, its offer and the consent to
 * keep personal data. The version numbers come from the world and the texts from the constants
 * here; both go through `say` in one answer.
 */
import type { LegalAgreementsRequest } from '@/api'
import { agreementVersions } from '../entrance/agreements.ts'
import type { Area, Call } from '../area.ts'

/**
 * Each text is HTML and exists under both language keys; a change in one language needs the same
 * in the other.
 */
const offerText = {
  ru: '<h2>Оферта платёжного центра</h2><p>Центр принимает ставки клиента и выплачивает его выигрыши. Для этого он открывает клиенту кошелёк, привязанный к номеру телефона.</p><p>Это демонстрационный текст.</p>',
  en: '<h2>Offer of the payment centre</h2><p>The centre takes the stakes of a customer and pays out the winnings. For that it opens a wallet bound to the phone number.</p><p>This is a demonstration text.</p>',
}
const personalDataText = {
  ru: '<h2>Согласие на обработку данных</h2><p>Клиент разрешает платёжному центру хранить имя, дату рождения и номер телефона, чтобы подтвердить его личность.</p><p>Это демонстрационный текст.</p>',
  en: '<h2>Personal-data agreement</h2><p>The customer lets the payment centre keep name, date of birth and phone number for identification.</p><p>This is a demonstration text.</p>',
}

export default {
  queries: {
    'registration.getLegalAgreement': ({ input: { fullData }, world, say }: Call<LegalAgreementsRequest>) => {
      const { offer, personalData } = agreementVersions(world)
      // Without `fullData` the texts are null, and a client learns just the versions, which are
      // sent as strings.
      return say({
        offer: { version: String(offer), text: fullData ? offerText : null },
        personalDataAgreement: { version: String(personalData), text: fullData ? personalDataText : null },
      })
    },
  },
} satisfies Area
