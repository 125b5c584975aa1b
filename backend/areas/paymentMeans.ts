// What a customer chooses beside the amount: a bonus, a crypto network, a saved card.
import type { CryptoNetworkInfo, CryptoNetworkInfoRequest, TsupisCardDeleteRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { findOpenSystem, savedCardsOf } from '../payments/catalogue.ts'
import { depositBonusesOf } from '../payments/systems.ts'

export default {
  queries: {
    'bonuses.getBonuses': (call: Call) => ({
      anchorIgnore: false,
      bonuses: depositBonusesOf(call),
      isBonusChooserShownBeforeDeposits: call.customer.data['isBonusChooserShownBeforeDeposits'] === true,
    }),

    'finance.deposit.getCryptoNetworkInfo': (call: Call<CryptoNetworkInfoRequest>): CryptoNetworkInfo => {
      // Networks are looked up through the deposit system, so a system that is not found ends in
      // the same refusal as an unknown network: its list defaults to empty.
      const { customer, input } = call
      const { networks = [], cryptoName = null } = findOpenSystem(call, 'DEPOSIT', input.paymentSystemId) ?? {}
      // Without a requested network the first of the list is taken, so the order of the networks
      // decides the default.
      const network = networks.find(({ key }) => !input.network || key === input.network)
      if (!network) throw new Refusal('UNKNOWN_NETWORK', { ru: 'Такой сети нет', en: 'There is no such network' })
      // The list carries just key and value; the address and QR code are given for the chosen
      // network alone. A customer's currency without a rate yields null.
      return {
        networks: networks.map(({ key, value }) => ({ key, value })),
        current: {
          id: input.paymentSystemId,
          network: network.key,
          address: network.address,
          qrCodeImgSrc: network.qrCodeImgSrc,
          currency: customer.currency,
          currencyRate: network.currencyRate[customer.currency] ?? null,
          cryptoName,
        },
      }
    },
  },

  mutations: {
    'finance.tsupisCardDelete': (call: Call<TsupisCardDeleteRequest>) => {
      const cards = savedCardsOf(call)
      // Token and pan must both match, so a token sent with another card's pan removes nothing.
      const place = cards.findIndex(({ token, pan }) => token === call.input.token && pan === call.input.pan)
      // This check has to come before the splice: a place of -1 would remove the last card.
      if (place < 0) throw new Refusal('CARD_NOT_FOUND', { ru: 'Такой карты нет', en: 'There is no such card' })
      cards.splice(place, 1)
      return { result: 'OK' }
    },
  },
} satisfies Area
