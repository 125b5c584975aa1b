export interface Exception {
  why: string
  /** How the places begin, or a pattern. */
  places: readonly (string | RegExp)[]
}

/** What outlasts a customer, and why it may. */
export const mayStay: readonly Exception[] = [
  {
    why: 'It only counts requests, visits, sessions or seconds, mostly to know late answers.',
    places: [
      /^[^:]* (attempt|generation|last(Asked|Id|Load|Start|Taken)|latestSearch|loads(Started|Taken)|owners|period|positions):/,
      /^[^:]* (round|seconds|series|session|sessionNumber|shownLoad|stretchBegan|systemNumber|times(Expired|SwitchedOff)|visit|visitor):/,
      'store identification-phone › identification/phone/useResendCodeTimeout.ts useResendCodeTimeout timer',
      'store fast-track › support/crm/fastTrack.store.ts  connection',
    ],
  },
  {
    why: 'It is the same for everybody: texts, forms, rules, formats.',
    places: [
      'api/client/graphql/document.ts known',
      'customer/session/money/formatMoneyAmount.ts formatters',
      /^forms\/.* memoize root:/,
      'store cms › content/cms/cms.store.ts  texts',
      'store forms › customer/session/state/forms.store.ts  schemas',
      'store onboarding onboardingItems',
      /^store live-chat (code|endpoint):/,
    ],
  },
  {
    why: 'The line and its prices are the same for everybody. Favourites are stores of their own.',
    places: [/^store sportline-(cache-storage|cybersport|live|league-page)/, /^module sport-events-(details|region) /],
  },
  {
    why: 'The casino and its jackpots are the same for everybody.',
    places: ['store egs-games ', 'store egs-lobby › casino/stores/egsLobby.store.ts  lobbies'],
  },
  {
    why: 'Promotions are the same for everybody; `withoutCustomer` has taken off what the customer made of them.',
    places: ['store promotions promotions'],
  },
  {
    why: 'It is meant for one run of the application.',
    places: ['store profile-bonuses isBonusPageVisited', 'store router previousRouteUrl'],
  },
  {
    why: 'It belongs to the device or to its browser.',
    places: ['device/keystore/deviceIds.ts appGuid', 'key store appGUID', 'session storage vue-router:scroll'],
  },
  {
    why: 'The login page begins as it was left, and knows the name that was here last, without a password.',
    places: [
      'store login loginType',
      'local storage duv2_login_active-tab',
      'local storage deviceCustomerLogin',
      'local storage isClearPasswordOnLogin',
      /^key store authData: "{\\"login\\":\\"\d+\\",\\"password\\":\\"\\"}"$/,
    ],
  },
]

/** Stores that a customer's life does not change. */
export const changesWithoutTrace: readonly Exception[] = [
  {
    why: 'They hold what is the same for everybody, or belongs to the device.',
    places: ['content/', 'core/', 'device/', 'shell/', 'sportline/'],
  },
]
