/**
 * Names what may still be in memory, and which stores may stay unchanged, when the leftovers test
 * judges a customer's stay. The first three lists are held against the lines of `findChanges`,
 * such as `local storage outsideDepositAt: "…"`, the last one against file paths below `src`.
 * `mayStay` applies at each comparison, `mayStayForReturn` after a logout or an ended session,
 * `mayStayWithoutLogout` after an ended session alone, so whatever the next login has to clear
 * must not stand in `mayStay`. Places are compared to the letter, down to the two spaces that
 * arise where a scope has no owner.
 */
export interface Exception {
  /**
   * The matching never reads this, it is for people; entries are grouped by it and do not depend
   * on each other. A string in `places` is compared as a prefix: 'store promotions promotions'
   * also lets through a longer member name, while the space that ends 'store egs-games ' keeps out
   * a store whose name goes on. A pattern may match anywhere unless it begins with ^, and can look
   * at the value too: one that ends in → "20" lets a stake pass if it went back to 20 and reports
   * any other. A pattern with the g flag would remember its position between two tests and miss
   * matches.
   */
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
      /^[^:]* (filterLoads|remembered|round|seconds|series|session|loginSteps|endedSessions|shownLoad|stretchBegan|systemNumber|times(Expired|SwitchedOff)|visit|visitor):/,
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
      /^store live-chat (code|endpoint|loaded):/,
    ],
  },
  {
    why: 'The line and its prices are the same for everybody. Favourites are stores of their own.',
    places: [
      /^store sportline-(cache-storage|cybersport|live|league-page)/,
      /^module sport-events-(details|region) /,
      /^module home raw\w+Response:/,
      // Prices that the line has not confirmed for a while.
      /^[^:]* (arePricesExpired|doubt|expiry|isExpired):/,
    ],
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
    why: 'The runners in the slip stay; the stakes begin anew, at the least that the server takes.',
    places: [
      'store slip-selected-entries selectedEntriesIds',
      'store sportline-global-events broadcastEventInfoSubscriptions',
      /^store slip .* (batchedSlipInfo|betsInfo|isHidden|lastQuestion|lastRefresh|outdatedUpTo):/,
      /^store slip .* stakeInputValue: .* → "20"$/,
      /^store slip .* multiSinglesMetaInfo: .*{stakeValue: "20", stakeWasEdited: false,/,
      'local storage duv2_slip',
      'ui-kit/overlay/layers.ts',
    ],
  },
  {
    why: 'These are marks on the line: the sport that was open, what was unfolded and what has been drawn.',
    places: [
      'store sportline-navigation activePageFilter',
      'store sportline-sports selectedSportFamily',
      'local storage sport-element-expand-state',
      /^component \w+ (areAllDrawn|dropDown|isLoaded|isPlaceEnoughForLabel):/,
    ],
  },
  {
    why: 'It is meant for one run of the application.',
    places: [
      'component LayoutPhoneDefault firstRouteName',
      'store profile-bonuses isBonusPageVisited',
      /^store router previousRoute/,
    ],
  },
  {
    why: 'It belongs to the device or to its browser.',
    places: ['device/keystore/deviceIds.ts appGuid', 'key store appGUID', 'session storage vue-router:scroll'],
  },
  {
    why: 'The login page begins as it was left, and knows the name that was here last, without a password.',
    places: [
      'store login loginType',
      'store device-customer login',
      'local storage duv2_login_active-tab',
      'local storage deviceCustomerLogin',
      'local storage deviceCustomerAccount',
      // Their names count the offers of a login by finger on this phone.
      /^local storage BiometricAuth\w+Count:/,
      'store biometric-auth hasAuthData',
      'store country › customer/session/state/country.store.ts  selectedCode',
      'local storage isClearPasswordOnLogin',
      /^key store authData: "{\\"login\\":\\"\d+\\",\\"password\\":\\"\\"}"$/,
    ],
  },
]

/** What only somebody else's login takes away. */
export const mayStayForReturn: readonly Exception[] = [
  {
    why: 'The line is filtered as before when the same customer comes back.',
    places: [/^store sportline-sports .* useFilteredSports (filter|held):/, 'local storage customerDateTimeFilter'],
  },
  {
    why: 'The session may run out while the customer pays in the application of their bank.',
    places: ['local storage outsideDepositAt'],
  },
]

/** What only a logout takes away: the customer may come back to a session that has ended by itself. */
export const mayStayWithoutLogout: readonly Exception[] = [
  { why: 'The saved login brings the customer in again on another domain.', places: ['key store authData'] },
  { why: 'The session may be open on the server still.', places: ['local storage isNewLoginNeeded'] },
  { why: 'The window of the chat opens again.', places: ['store live-chat openOnCreated'] },
]

/** Stores that the life in this folder does not change, or not so that it could be seen. */
export const changesWithoutTrace: readonly Exception[] = [
  {
    why: 'They hold what is the same for everybody, or belongs to the device.',
    places: [
      /^casino\/stores\/egs(Categories|Games|Groups)/,
      'content/',
      'core/',
      'customer/session/device-id/',
      'device/',
      'shell/',
      /^sportline\/(?!data\/favourites\/customer)/,
      'support/live-chat/widget/inlineChats',
      'support/push/pushNotifications.store.ts',
    ],
  },
  {
    why: 'They show nothing of their own, or only while a request is under way. Their hidden variables are read as well.',
    places: [
      'bonuses/codes/',
      'bonuses/wallet/',
      'customer/session/money/unreadResult',
      'customer/session/state/country',
      'identification/notices/',
      'identification/passport/',
      'support/pages/callback/',
    ],
  },
  {
    why: 'This customer needs no captcha, no single sign-on and no further registration.',
    places: [
      'customer/session/captcha/',
      'customer/session/login/casAuth',
      'customer/session/pin/completion/',
      'forms/inputs/address/',
    ],
  },
]
