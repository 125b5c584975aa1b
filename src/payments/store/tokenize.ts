/*
 * Exchanges a card number typed by the customer for a token, so that the payment can carry the
 * token instead. The number is first looked for among the form parameters, then posted by the
 * client, and the token from the answer takes its place in a copy of the payload.
 */
import type { BankCard } from '@/api'
import { getAppHeaders, RestClient } from '@/api/client'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { convertToBaseError } from '@/core/errors'
import { isObject, isString } from '@/core/guards'
import { getNativeAppConfig } from '@/device/plugins'
import { NEW_CARD_TOKEN, PaymentCardField, TokenizeErrorCode, type SubmitPaymentRequest } from '../records'

const cardFields: readonly string[] = [PaymentCardField.CARD, PaymentCardField.CARD_NUMBER]

const messages = new Map<string, string>([
  [TokenizeErrorCode.TOKENIZE_ERROR_INVALID_PAN, 'BTR_DUV2_TOKENIZE_ERROR_INVALID_PAN'],
  [TokenizeErrorCode.TOKENIZE_ERROR_SESSION, 'BTR_DUV2_TOKENIZE_ERROR_SESSION'],
])

/**
 * Passed to the request as its guard; it demands a string token and ignores other fields.
 */
export function isTokenizeResponse(value: unknown): value is { token: string } {
  return isObject(value) && isString(value['token'])
}

/** The one service that is ever told a card's number. */
export class CardTokenizeClient extends RestClient {
  constructor() {
    super({
      // Asked for each request: the application can move to another domain while it runs.
      baseUrl: () => getNativeAppConfig().appOrigin + getNativeAppConfig().api3PublicUrl,
      method: 'POST',
      headers: { ...getAppHeaders(), 'Content-Type': 'application/json;charset=UTF-8' },
    })
    this.setConnectionErrorResolver((error) => useSnackbarsStore().showConnectionError(false, error))
  }

  async tokenize(data: { pan: string }): Promise<{ token: string }> {
    try {
      return await this.request<{ token: string }>({ endpoint: '/v1/cards/tokenize', data, guard: isTokenizeResponse })
    } catch (reason) {
      const error = convertToBaseError(reason)
      // Only codes listed in `messages` get another text; other errors keep their own. The error
      // is thrown on in either case.
      error.message = messages.get(error.code.toString()) ?? error.message
      throw error
    }
  }
}

/** The number that the customer has typed. A saved card goes to the server as it was chosen. */
export function findTypedCardNumber(
  { formParams }: SubmitPaymentRequest,
  savedCards: readonly BankCard[],
): string | undefined {
  // Saved cards are recognised by token and by pan. With a card of token "t1" and pan "12**56",
  // both values are passed over, while "123456" is returned.
  const known = [NEW_CARD_TOKEN, ...savedCards.flatMap(({ token, pan }) => [token, pan])]
  return formParams
    .filter(({ key }) => cardFields.includes(key))
    .map(({ value }) => value)
    .find((value): value is string => isString(value) && value !== '' && !known.includes(value))
}

/**
 * The payload passed in stays unchanged. A parameter is replaced only if it is a card field and
 * holds exactly this number.
 */
export function withCardToken(payload: SubmitPaymentRequest, pan: string, token: string): SubmitPaymentRequest {
  const formParams = payload.formParams.map((param) =>
    cardFields.includes(param.key) && param.value === pan ? { ...param, value: token } : param,
  )
  return { ...payload, formParams }
}
