export const AMOUNT_FIELD = 'amount'

/** In the form it holds the id of a campaign; the server is sent that campaign's bonus code. */
export const DEPOSIT_BONUS_CODE_FIELD = 'cust_bcodes'
export const DEPOSIT_BONUS_NONE_SELECTED = -1

/** Stands for "a new card" among the tokens of the saved ones. */
export const NEW_CARD_TOKEN = 'to_empty'
export const VISIBLE_SAVED_CARDS_LIMIT = 3
export const DEFAULT_PAYMENTS_INPUT_VALUE = '0'
