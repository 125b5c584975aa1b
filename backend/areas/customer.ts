/*
 * Reports the customer's profile and saves the changes made to it. Handlers write straight to the
 * customer record: loose settings go into `data`, which `customer.getUserData` spreads into its
 * answer, while the phone, password, PIN code, consents and push settings have members of their
 * own. Checks such as a password or a free nickname come before the write, so a refusal changes
 * nothing. Mutations answer with the plain `done` or with `saved`, whose message goes through
 * `say`.
 */
import type {
  ChangeNicknameRequest,
  ChangePasswordRequest,
  CustomerConfigRequest,
  EnableFingerprintLoginRequest,
  GetUserProfileBonusData,
  ModifyTimeZoneRequest,
  PushNotificationSettingsRequest,
  SaveBetSlipConfigurationRequest,
  SaveShowMaxFastBetRequest,
  UpdateNotificationConsentsRequest,
  UpdateUserDataRequest,
} from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { countUnread, type Customer } from '../customers.ts'
import { isSelfExcluded } from '../limits.ts'
import { withdrawalStatsOf } from '../payments/book.ts'

/**
 * Many handlers return this same object, so it must not be changed.
 */
const done = { result: 'OK' }
const saved = { ...done, msg: { ru: 'Изменения сохранены', en: 'Your changes are saved' } }

/** Settings that the client saves under a key of their own, and the member of the record that each one changes. */
const settings: Readonly<Record<string, string>> = {
  BONUS_CHOOSER_SHOWN_BEFORE_DEPOSITS: 'isBonusChooserShownBeforeDeposits',
  HIDE_BALANCE: 'isHiddenBalance',
  HIDE_ON_BOARDING_PAGE: 'hideOnBoardingPage',
  HIDE_ON_BOARDING_ON_ZARN_SHOP_PAGE: 'hideOnBoardingOnZaruVeziPage',
  HIDE_COMMISSION_HINT: 'hideCommissionHint',
  HIDE_NO_SELECTED_BONUS_MODAL: 'hideNoSelectedBonusModal',
  CREATE_PIN_CODE_MODAL_COUNTER: 'createPinCodeModalCounter',
  IS_VIDEO_VERIFICATION_ONBOARDING_SHOWN: 'isVideoVerificationOnboardingShown',
}

/**
 * In `customer.getUserData` the order of members matters. Those written after the spread of `data`
 * win over members of the same name in it, so `phone` and `balance` come from the record itself;
 * those before it, such as `unreadMessagesCount`, give way to `data`.
 */
export default {
  queries: {
    'customer.getUserData': ({ customer, language, say, demo, world }: Call) => ({
      customerData: {
        unreadMessagesCount: countUnread(customer),
        isSelfExcluded: isSelfExcluded(customer, world.now()),
        selfExclusionUntil: customer.selfExclusion.until,
        selfExclusionMessage: null,
        ...say<object>(customer.data),
        // A client that speaks English because everybody is answered so must not change to Russian at a login.
        userLanguageTag: [language, customer.data['language']].includes('en') ? 'en_US' : 'ru_RU',
        phone: customer.phone,
        email: customer.email,
        customerLogin: customer.login,
        balance: customer.balance,
        currency: customer.currency,
        ident: { canGamble: customer.identification.canGamble },
        g2svCustomerStatus: customer.twoFactor !== null,
        isPinCodeRequestedOnLogin: customer.pinCode?.askedAtLogin ?? false,
        historyFilterOptions: demo<{ historyPeriods: unknown }>('customers').historyPeriods,
      },
    }),

    'customer.getProfileData': ({ customer, world }: Call): GetUserProfileBonusData => ({
      result: 'OK',
      profileData: {
        isBonusEnabled: true,
        isEncashEnabled: true,
        isBonusAvailable: customer.bonuses.length > 0,
        minBonusAmount: 0,
        bonusAmount: customer.bonusBalances.CBC,
        unreadOperatorMessagesCount: countUnread(customer),
        waitingBetsAmount: world.bets.stakesOf(customer),
        requestedWithdrawal: withdrawalStatsOf(customer).requestedAmount,
        bonusTermsAccepted: customer.inLoyaltyProgramme,
        bonusProgramStatus: '',
        bonusProgramStatusClass: '',
        isZaruVeziEnabled: true,
        isZaruVeziOpen: true,
        zaruVeziURL: '',
        isHideAccNumIfCannotGamble: false,
        requestedWithdrawals: withdrawalStatsOf(customer),
      },
    }),

    'customer.notifications.getConsents': ({ customer }: Call) => ({ consents: customer.consents }),
    'customer.getPushNotificationSettings': ({ customer }: Call) => customer.pushSettings,
  },

  mutations: {
    'customer.updateUserData': ({ customer, input, say }: Call<UpdateUserDataRequest>) => {
      // `phone` and `subscribe` are taken out because they are stored differently; everything else
      // is copied into `data` under its own name.
      const { phone, subscribe, ...record } = input
      // A text is stored as it comes, even an empty one. An object of parts is joined in the order
      // of its members: `7` and `9001234567` give `+79001234567`. With no phone the old one stays.
      if (typeof phone === 'string') customer.phone = phone
      // Forms send the phone in its two parts.
      else if (phone) customer.phone = `+${Object.values(phone).join('')}`
      // Without `subscribe` the last argument is false, which `Object.assign` ignores, so the
      // stored subscription is kept; true is saved as 1 and false as 0.
      Object.assign(customer.data, record, subscribe !== undefined && { emailSubscription: Number(subscribe) })
      return say(saved)
    },

    'customer.changePassword': ({ customer, input, say }: Call<ChangePasswordRequest>) => {
      // Both come percent-encoded.
      if (decodeURIComponent(input.oldPassword) !== customer.password) {
        // Thrown before the assignment below, so the old password stays in force.
        throw new Refusal('WRONG_PASSWORD', { ru: 'Старый пароль неверен', en: 'The old password is wrong' })
      }
      // `p%2B1` is stored as `p+1`. A percent sign that begins no valid sequence makes
      // `decodeURIComponent` throw, and the password is then unchanged.
      customer.password = decodeURIComponent(input.newPassword)
      return say(saved)
    },

    'customer.changeNickname': ({ customer, input, say, world }: Call<ChangeNicknameRequest>) => {
      // Leaving out the customer lets them save their present nickname again. The comparison is
      // exact, so `Ann` and `ann` count as different names.
      if (world.customers.all.some((other) => other !== customer && other.data['nickname'] === input.nickname)) {
        throw new Refusal('NICKNAME_TAKEN', { ru: 'Этот никнейм уже занят', en: 'This nickname is taken' })
      }
      customer.data['nickname'] = input.nickname
      return say(saved)
    },

    'customer.modifyTimeZone': ({ customer, input }: Call<ModifyTimeZoneRequest>) => {
      customer.data['timeZone'] = input.timeZone
      return done
    },

    'customer.enableFingerprintLogin': ({ customer, input }: Call<EnableFingerprintLoginRequest>) => {
      // The password is compared just as it was sent, without the percent-decoding that
      // `customer.changePassword` does.
      if (input.password !== customer.password) {
        throw new Refusal('INVALID_LOGIN_DATA', { ru: 'Неверный пароль', en: 'Wrong password' })
      }
      // One secret is held for each device: enabling the login again on the same device replaces
      // it.
      customer.fingerprints.set(input.deviceUUID, input.deviceSecret)
      return done
    },

    'customer.saveFastBets': ({ customer, input }: Call<number[]>) => changeFastBets(customer, { values: input }),
    'customer.saveShowMaxFastBet': ({ customer, input }: Call<SaveShowMaxFastBetRequest>) =>
      changeFastBets(customer, { showMax: input.show }),
    'customer.savePriceChangePolicy': ({ customer, input }: Call<string>) => {
      customer.data['priceChangePolicy'] = input
      return done
    },
    'customer.slip.saveBetSlipConfiguration': ({ customer, input }: Call<SaveBetSlipConfigurationRequest>) => {
      // Each member is merged into `data` at the top level, and settings not sent keep their
      // values.
      Object.assign(customer.data, input)
      return done
    },

    'customer.config.setConfig': ({ customer, input }: Call<CustomerConfigRequest>) => {
      const { config, value } = input
      // Only the keys listed in `settings` reach `data`. For another key this is undefined,
      // nothing is saved and the answer is still `done`.
      const member = settings[config]
      // This flag belongs to the PIN code and not to `data`. For a customer without a PIN code the
      // key falls through to `settings`, which does not list it, so nothing changes.
      if (config === 'IS_PIN_CODE_REQUESTED_ON_LOGIN' && customer.pinCode) {
        // Any value other than true itself, such as 1 or "true", turns the question off.
        customer.pinCode.askedAtLogin = value.value === true
      } else if (member) customer.data[member] = value.value
      return done
    },

    'customer.updateNotificationConsents': ({ customer, input, say }: Call<UpdateNotificationConsentsRequest>) => {
      // The consents are replaced as a whole, not merged: one left out of the input is gone
      // afterwards.
      customer.consents = { ...input }
      return say(saved)
    },
    'customer.savePushNotificationSettings': ({ customer, input }: Call<PushNotificationSettingsRequest>) => {
      // Replaced as a whole too, so the client has to send its full set of settings.
      customer.pushSettings = { ...input }
      return done
    },
  },
} satisfies Area

/**
 * Merges one part into the stored settings, so the amounts and the maximum switch can be saved
 * separately: `values` of 100 and 500 followed by `showMax` true leaves both. On the first save
 * nothing is stored yet, and spreading undefined adds nothing.
 */
function changeFastBets(customer: Customer, change: object) {
  customer.data['fastBets'] = { ...(customer.data['fastBets'] as object), ...change }
  return done
}
