/** The screens that can ask for the favourite ids to be kept fresh. */
export enum BackgroundFavoritesSource {
  HOME = 'home',
  SIDEBAR = 'sidebar',
  LIVE = 'live',
  PREMATCH = 'prematch',
  CYBERSPORT = 'cybersport',
  DETAILS = 'details',
  REGION = 'region',
  LEAGUE = 'league',
}

/** Local storage keys: each hint of the subscription bell is shown once on a device. */
export enum SubscriptionHintStorageKey {
  HINT_SUCCESSS = 'hintSuccess',
  HINT_REQUEST = 'hintRequest',
  HINT_SUCCESSS_HISTORY_DETAIL = 'hintSuccessHistoryDetail',
  HINT_REQUEST_HISTORY_DETAIL = 'hintRequestHistoryDetail',
}
