/*
 * Moves the focus on once a new card's input is complete: from a number at full length to the
 * holder, from an accepted expiry to the CVC.
 */
import { isString } from '@/core/guards'
import type { FormOutput } from '@/forms/engine/schema'
import { detectCardBrand, getCardNumberLengthRange, PaymentCardField } from '../records'

/** Where the focus goes after this input of a new card, if anywhere. */
export function findNextCardField({ field, formData, errors }: FormOutput): PaymentCardField | undefined {
  const value = formData[field]
  if (!isString(value) || value === '' || errors?.has(field)) return undefined
  const nextFields: Record<string, PaymentCardField | undefined> = {
    [PaymentCardField.CARD_EXPIRATION]: PaymentCardField.CARD_CVC,
    [PaymentCardField.CARD_NUMBER]: isLongestOfItsBrand(value) ? PaymentCardField.CARD_HOLDER : undefined,
  }
  return nextFields[field]
}

/**
 * A brand can allow several lengths, so stopping at the shortest would pull the focus away
 * mid-number.
 */
const isLongestOfItsBrand = (cardNumber: string) =>
  cardNumber.length === getCardNumberLengthRange(detectCardBrand(cardNumber)).maxLength
