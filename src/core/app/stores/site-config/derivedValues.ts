/*
 * Turns the blocks of the server's site configuration into a flat table of named values. Each
 * entry is a function from the blocks received so far to one value and keeps no state; the store
 * wraps it in a computed, and the entry's key becomes the name of a store property. Small
 * factories build most entries from a block name and a field name, while those written out by hand
 * reshape a list or gather several fields. Every entry must cope with a block that is absent or
 * null, because the store evaluates them before the first answer as well.
 */
import { HomePageType, ZetaDspType, type PhoneCheckType, type SiteConfig } from '@/api'

/** The blocks that have arrived. The server sends null for a block that it does not use. */
export type SiteConfigBlocks = Readonly<Partial<SiteConfig>>

type BlockName = keyof SiteConfig
/**
 * Without `NonNullable` a block that may be null would have no known keys, and the factories below
 * could not check their field names.
 */
type Block<Name extends BlockName> = NonNullable<SiteConfig[Name]>
/**
 * The type of one field as the API declares it, null included if the field allows it. A field that
 * is renamed in `SiteConfig` therefore stops compiling in the table below.
 */
type Field<Name extends BlockName, Key extends keyof Block<Name>> = Block<Name>[Key]

/**
 * The one place where the factories look up a field. The result is undefined when the block or the
 * field is missing, but a null in the field itself comes through as null, so callers have to
 * expect both.
 */
function read<Name extends BlockName, Key extends keyof Block<Name>>(
  blocks: SiteConfigBlocks,
  name: Name,
  key: Key,
): Field<Name, Key> | undefined {
  // An absent block and a null one both become an empty object, on which the lookup gives
  // undefined instead of throwing. `Partial` is what lets the empty object pass as a block.
  const held: Partial<Block<Name>> = blocks[name] ?? {}
  return held[key]
}

/**
 * Hands out the block itself: undefined until it arrives, null if the server sent null. A watcher
 * on such a value runs whenever the block is replaced, even by an equal one, while a watcher on a
 * string or number field runs only when the value differs.
 */
const block =
  <Name extends BlockName>(name: Name) =>
  (blocks: SiteConfigBlocks) =>
    blocks[name]

/**
 * Gives the field without a default, so the reader must handle undefined and null. Use it where 0
 * or "" has to stay distinguishable from the default that `orElse` would put in its place.
 */
const field =
  <Name extends BlockName, Key extends keyof Block<Name>>(name: Name, key: Key) =>
  (blocks: SiteConfigBlocks) =>
    read(blocks, name, key)

/**
 * Missing blocks, missing fields and null all read as false, so a switch stays off until the
 * settings have arrived. The key needs no type parameter of its own, because the result is a
 * boolean whatever the field holds.
 */
const flag =
  <Name extends BlockName>(name: Name, key: keyof Block<Name>) =>
  (blocks: SiteConfigBlocks) =>
    Boolean(read(blocks, name, key))

/** The server says 0 and "" where it means that nothing is set, so these give the default too. */
const orElse =
  <Name extends BlockName, Key extends keyof Block<Name>>(
    name: Name,
    key: Key,
    byDefault: NonNullable<Field<Name, Key>>,
  ) =>
  (blocks: SiteConfigBlocks): NonNullable<Field<Name, Key>> =>
    read(blocks, name, key) || byDefault

/**
 * Stands outside the table because two entries share it: the whole list, and the search for the
 * main entry. The empty array is created once and handed out at each read without configs, so a
 * reader that changed it in place would change it for later readers too. The same holds for the
 * other list defaults.
 */
const retargeting = orElse('zetaDcp', 'configs', [])

/** What features read: the name, where the value stands in the server's document, and what holds without it. */
export const derivedValues = {
  isThemeSwitcherEnabled: flag('settings', 'themeSwitcherEnabled'),
  themes: orElse('settings', 'themes', []),
  bookmakerRatingsUrl: field('settings', 'bookmakerRatingsUrl'),
  socialMediaRssUrl: field('settings', 'socialMediaRssUrl'),
  socialMediaVkUrl: field('settings', 'socialMediaVkUrl'),
  socialMediaInstagramUrl: field('settings', 'socialMediaInstagramUrl'),
  socialMediaTelegramUrl: field('settings', 'socialMediaTelegramUrl'),
  untrustedDevicePasswordResetRedirectTimer: field('settings', 'untrustedDevicePasswordResetRedirectTimer'),
  appVloaderDelayMs: field('settings', 'appVloaderDelayMs'),
  isServiceSuspended: field('settings', 'isServiceSuspended'),
  feedbackFormMaxChars: orElse('settings', 'feedbackFormMaxChars', 500),
  googlePlayIconUrl: orElse('settings', 'googlePlayIconUrl', ''),
  appleStoreIconUrl: orElse('settings', 'appleStoreIconUrl', ''),
  affiliateMigrationLink: orElse('settings', 'affiliateMigrationLink', ''),
  linkCdnUrl: orElse('settings', 'linkCDNUrl', ''),
  isForcedLayoutEnabled: flag('settings', 'forcedLayoutEnabled'),
  isSeoBetCmsSpintaxEnabled: flag('settings', 'isSeoBetCmsSpintaxEnabled'),
  isMetaBetCmsSpintaxEnabled: flag('settings', 'isMetaBetCmsSpintaxEnabled'),
  isLanguageSelectorFlagsEnabled: flag('settings', 'isLanguageSelectorFlagsEnabled'),

  webSockets: block('webSockets'),
  sportEventsBlock: block('sportEvents'),
  sportLineBlock: block('sportLine'),

  promotionsBlock: block('promotions'),
  isPromotionsHighlightLinkEnabled: flag('promotions', 'isPromotionsHighlightLinkEnabled'),
  isPromotionsRequestNicknameEnabled: flag('promotions', 'isPromotionsRequestNicknameEnabled'),
  isPromotionsLikeEnabled: flag('promotions', 'isPromotionsLikeEnabled'),
  promotionsLikeFeedbackCountdown: orElse('promotions', 'promotionsLikeFeedbackCountdown', 0),

  isSubscriptionBlockEnabled: flag('profile', 'subscriptionBlockEnabled'),
  isProfileReferralProgramEnabled: flag('profile', 'profileReferralProgramEnabled'),

  captcha: block('captcha'),

  errorHandlerSettings: field('errorHandler', 'settings'),
  // Turns the list of key and value pairs into a record. If any level on the way is missing, the
  // chain ends in undefined and the record is empty. Of two pairs with the same key the later
  // wins: `a: "1"` followed by `a: null` gives `{ a: null }`.
  errorReportingOptions: (blocks: SiteConfigBlocks): Record<string, string | null> =>
    Object.fromEntries(blocks.errorHandler?.settings?.params?.map(({ key, value }) => [key, value]) ?? []),

  isPartnersEnabled: flag('partner', 'isPartnersEnabled'),
  metricsToolsBlock: block('metricsTools'),
  slipBlock: block('slip'),

  suggestedAmounts: orElse('deposits', 'suggestedAmounts', []),
  isBonusListBeforeDepositEnabled: flag('deposits', 'bonusListBeforeDepositEnabled'),

  supportBlock: block('support'),
  isOldFaqEnabled: flag('support', 'faqEnabled'),
  isLivechatAnonymEnabled: flag('support', 'isLivechatAnonymEnabled'),
  isResponsibleGamblingFeedbackEnabled: flag('support', 'isResponsibleGamblingFeedbackEnabled'),
  isHelpEmailEnabled: flag('support', 'isHelpEmailEnabled'),

  pushNotificationsBlock: block('pushNotifications'),
  isPushNotificationsEnabled: flag('pushNotifications', 'enabled'),
  pushNotificationsWebBlock: block('pushNotificationsWeb'),
  firebaseBlock: block('firebase'),
  identificationBlock: block('identification'),
  popularSearchQueries: orElse('popularSearchQueries', 'popularSearchQueriesData', []),
  downtimeBlock: block('downtime'),

  isBrowserFingerprintEnabled: flag('security', 'browserFingerprintingEnabled'),
  faceTouchIDReminderFrequency: orElse('security', 'faceTouchIDReminderFrequency', 0),
  faceTouchIDReminderCount: orElse('security', 'faceTouchIDReminderCount', 0),
  g2svInactiveInterval: field('security', 'g2svInactiveInterval'),
  phoneWrongAttemptsLimit: orElse('security', 'phoneWrongAttemptsLimit', 1),
  // A missing block, a missing field and null all give null, so readers have a single case for
  // "not set". Unlike `||`, the `??` replaces nothing else.
  pinCodeRequestedPlaces: (blocks: SiteConfigBlocks) => blocks.security?.pinCodeRequestedPlaces ?? null,
  pinCodeModalShowLimit: orElse('security', 'pinCodeModalShowLimit', 0),
  pinCodeWrongAttemptsLimit: orElse('security', 'pinCodeWrongAttemptsLimit', 0),

  searchMinCharsSize: orElse('search', 'searchSportlineMinchars', 3),
  mobileBlock: block('mobileBlocks'),

  mobileAppNativeBlock: block('mobileAppCordova'),
  apkUpdateCheckInterval: field('mobileAppCordova', 'dovaze5UpdateCheckPeriod'),
  apkCommonUpdateData: field('mobileAppCordova', 'mobileAppUpdateConfigGeneric'),
  apkCustomerUpdateData: field('mobileAppCordova', 'mobileAppUpdateConfigCustomerSpecific'),
  appDownloadAdBlock: block('appDownloadAd'),

  appsFlyerSupportedSdkEvents: orElse('registration', 'appsFlyerSupportedSdkEvents', []),
  smsResendCodeTimer: orElse('registration', 'smsResendCodeTimer', 90),
  // The length of the code for each way of checking a phone. A method that the server does not
  // list has no key, hence `Partial`: its reader gets undefined and needs a length of its own.
  phoneCodeLengthSettings: (blocks: SiteConfigBlocks): Partial<Record<PhoneCheckType, number>> =>
    Object.fromEntries(
      blocks.registration?.phoneCodeLength?.map(({ phoneCodeMethod, value }) => [phoneCodeMethod, value]) ?? [],
    ),
  isPhoneTabEnabledOnPasswordRestorePage: flag('registration', 'isPhoneTabEnabledOnPasswordRestorePage'),
  isSuggestedEmailRegistrationEnabled: flag('registration', 'isSuggestedEmailRegistrationEnabled'),
  showModalOnLeaveEnabled: flag('registration', 'showModalOnLeaveEnabled'),
  isRegistrationDisabled: flag('registration', 'isRegistrationDisabled'),
  formsEmailHintsEnabled: flag('registration', 'formsEmailHintsEnabled'),
  suggestedEmailRegistrationTimeout: orElse('registration', 'suggestedEmailRegistrationTimeout', 60),
  formsEmailHints: orElse('registration', 'formsEmailHints', []),
  millisToSleepAfterCountryChange: orElse('registration', 'millisToSleepAfterCountryChange', 0),
  // Without the block this gives 0 for the three numbers and undefined for `marketingLinkParam`,
  // the only one without a default. The object is built anew whenever the blocks are replaced, so
  // a watcher on it runs even if no number has changed; watch a single field to avoid that.
  idleRegistrationProps: ({ registration }: SiteConfigBlocks) => ({
    idleRedirectCount: registration?.idleRedirectCount || 0,
    idleTimeToRedirect: registration?.idleTimeToRedirect || 0,
    marketingLinkIdleRedirect: registration?.marketingLinkIdleRedirect || 0,
    marketingLinkParam: registration?.marketingLinkParam,
  }),

  bonusLinkLoyalty: field('bonusWallet', 'bonusLinkLoyalty'),
  bonusLinkEgsLoyalty: field('bonusWallet', 'bonusLinkEgsLoyalty'),
  bonusCodeInputFormStatus: field('bonusWallet', 'bonusCodeInputFormStatus'),
  loyaltyProgramEgsStatus: field('bonusWallet', 'loyaltyProgramEgsStatus'),
  delayBeforeNewBonusesListRequest: field('bonusWallet', 'delayBeforeNewBonusesListRequest'),
  isStartScreenBonusEnabled: flag('bonusWallet', 'startBonusScreenEnabled'),
  cbcAndSBSBonusPanelSpoilersEnabled: flag('bonusWallet', 'cbcAndSBSBonusPanelSpoilersEnabled'),

  zetaDSPConfig: retargeting,
  zetaDSPisEnabled: flag('zetaDcp', 'isEnabled'),
  // Going through `retargeting` guarantees an array to search. The first entry of type `MAIN`
  // wins, and undefined means that there is none. The search does not look at `isEnabled`: an
  // entry is found even while `zetaDSPisEnabled` is false.
  zetaDSPMainType: (blocks: SiteConfigBlocks) => retargeting(blocks).find(({ type }) => type === ZetaDspType.MAIN),

  payments: block('payments'),
  isCasAuthEnabled: flag('sso', 'enabled'),
  virtualSport: block('virtualSport'),
  licenseBlock: block('license'),
  sportradar: block('sportradar'),
  sportradarCounterId: field('sportradar', 'counterId'),
  fastTrackBlock: block('fastTrack'),
  postponedModalsShowTimeout: orElse('fastTrack', 'modalsShowTimeout', 3_000),
  fastGamesBlock: block('fastGames'),
  externalGames: block('externalGames'),
  isEgsStoryBannerEnabled: flag('externalGames', 'isStoryBannerEnabled'),
  egsSkeletons: block('egsSkeletons'),

  widgetsBlock: block('widgets'),
  widgetIframeUrl: field('widgets', 'iframeUrl'),
  isSportradarLiveMatchTrackerEnabled: flag('widgets', 'sportradarLiveMatchTrackerEnabled'),
  isSportradarStatisticsEnabled: flag('widgets', 'sportradarStatisticsEnabled'),
  isSportradarLiveScoreEnabled: flag('widgets', 'sportradarLiveScoreEnabled'),

  isSumSubWebSdkInProdMode: flag('sumSub', 'isWebSdkInProdMode'),
  sumSubUrl: orElse('sumSub', 'sdkUrl', ''),
  isFaqBlockEnabled: flag('faq', 'faqEnabled'),
  // The object exists even without the block, so readers can destructure it at once, but each of
  // its fields may then be undefined. No defaults are filled in here.
  domainsCheckConfig: ({ domainCheck }: SiteConfigBlocks) => ({
    checkInterval: domainCheck?.checkInterval,
    msgMaxSizeBytes: domainCheck?.msgMaxSizeBytes,
    domains: domainCheck?.domains,
  }),

  isRulesTitleEnabled: flag('rules', 'isTitleEnabled'),
  isRulesNavigationOpen: flag('rules', 'isNavigationOpen'),
  isRulesSearchEnabled: flag('rules', 'isSearchEnabled'),
  isRulesMobileTabsEnabled: flag('rules', 'isMobileTabsEnabled'),

  bonusesEnable: field('bonuses', 'bonusesEnable'),
  bonusesPolling: field('bonuses', 'bonusesPolling'),
  isZaruVeziEnabled: flag('bonuses', 'isZaruVeziEnabled'),
  isDuv2BonusCashbackWidgetEnabled: flag('bonuses', 'isDuv2BonusCashbackWidgetEnabled'),

  fingerprintJsBlock: block('fJs'),
  isFingerprintJsEnabled: flag('fJs', 'isEnabled'),

  footerLogotypesBlock: block('footer'),
  isFooterLogotypesEnabled: flag('footer', 'isFooterLogotypesEnabled'),
  isOldFooterLogotypesEnabled: flag('footer', 'isFooterOldLogotypesEnabled'),

  isEgsLoyaltyEnabled: flag('loyalty', 'isEgsLoyaltyEnabled'),
  isEgsLoyaltyProgramLvlUpModelEnabled: flag('loyalty', 'isEgsLoyaltyProgramLvlUpModelEnabled'),

  landing: block('landing'),
  isLandingWelcomeEnabled: flag('landing', 'isLandingWelcomeEnabled'),
  isLandingAndroidEnabled: flag('landing', 'isLandingAndroidEnabled'),
  isLandingDazodEnabled: flag('landing', 'isLandingDazodEnabled'),
  promoActionLinks: orElse('landing', 'promoActionLinks', []),
  welcomeEgsCategory: field('landing', 'welcomeEgsCategory'),

  isSumOfBonusAndBalanceEnabled: flag('header', 'isHeaderBalanceEnabled'),
  vpnLoader: block('vpnLoader'),
  homePageType: orElse('routing', 'homePageType', HomePageType.SPORTS),
  isVideoVerificationFeatureEnabled: flag('verification', 'isVideoVerificationEnabled'),
}
