/** Goals as the counter knows them. */
export enum MetrikaGoal {
  /**
   * Sent with the record of the click under clickCounter.
   */
  CLICK_MAP = 'zClickMap',
  MODAL_ERROR_MESSAGES = 'ModalErrorMessages',
  /**
   * Sent along with Z_REGISTRATION for each registration, with the theme at the start as the key
   * and the one at the end as the value.
   */
  Z_AB_TEST_NEW_USERS = 'zABTestNewUsers',
  Z_INIT = 'zInit',
  Z_OPEN_SUPPORT_PAGE = 'zOpenSupportPage',
  Z_SUBMIT_SLIP_OK = 'zSubmitSlipOK',
  Z_BET_ERROR = 'zBetError',
  Z_CASH_OUT = 'zCashOut',
  /**
   * The spelling is part of the goal's name; a corrected one would be reported as a different
   * goal.
   */
  Z_MAKE_DEPOSITE = 'zMakeDeposite',
  Z_WITHDRAWAL_REQUEST = 'zWithdrawalRequest',
  Z_OPEN_DEPOSIT_METHOD = 'zOpenDepositMethod',
  /** With the Cyrillic letter Es behind the "z": the counter's goal was set up so. */
  Z_CLICK_DEPOSIT = 'z\u0421lickDeposit',
  Z_CLICK_NON_ACTIVE_DEPOSIT_BUTTON = 'zClickNonActiveDepositButton',
  Z_IDENT_SUCCESS = 'zIdentSuccess',
  Z_IDENT_FAIL = 'zIdentFail',
  Z_SEARCH = 'zSearch',
  Z_STATISTICS_BUTTON = 'zStatisticsButton',
  Z_REGISTRATION = 'zRegistration',
  Z_LOGGED_IN = 'zLoggedIn',
  Z_DURATION_REGISTRATION = 'zDurationRegistration',
  Z_OPEN_PROMO_PAGE = 'zOpenPromoPage',
  Z_PARTICIPATION_IN_PROMO = 'zParticipationInPromo',
  Z_CAMPAIGN_REJECTION = 'zCampaignRejection',
  Z_VISIT_BONUSES_PAGE = 'zVisitBonusesPage',
  Z_BONUS_REJECTION = 'zBonusRejection',
  Z_LOYALTY_PROGRAM_ONBOARDING = 'zLoyaltyProgramOnboarding',
  Z_HIDE_BALANCE = 'zHideBalance',
  Z_PUSH_CLICK = 'zPushClick',
  Z_PUSH_DISPLAY = 'zPushDisplay',
  Z_SUPER_LIVE_BANNER = 'zSuperLiveBanner',
  USER_ACTIONS = 'userActions',
}

/**
 * The sources share member names but not values: BET_SLIP is "betSlipLogIn" here and
 * "betSlipHistory" in MetrikaHistorySource, so one enum cannot stand in for another.
 */
export enum MetrikaEnterSource {
  SIDE_MENU = 'sideMenuEnter',
  SESSION_EXPIRED = 'sessionExpiredEnter',
  BET_SLIP = 'betSlipLogIn',
}

export enum MetrikaHistorySource {
  REQUEST_WITHDRAWAL = 'requestWithdrawalHistory',
  BET_SLIP = 'betSlipHistory',
  USER_PROFILE = 'userProfileHistory',
}

/**
 * USER_PROFILE and USER_PROFILE_HISTORY differ, so a withdrawal opened from the profile is told
 * apart from one opened from its history.
 */
export enum MetrikaWithdrawalSource {
  DEPOSIT_LINK = 'depositListWithdrawalLink',
  USER_PROFILE = 'userProfileWithdrawal',
  USER_PROFILE_HISTORY = 'userProfileHistoryWithdrawals',
}

export enum MetrikaNavigationSource {
  LINK_IN_PROFILE = 'linkInProfile',
}
