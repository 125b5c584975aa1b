/*
 * Asks the backend for address suggestions and names the shape that the answer must have. The
 * request carries its guard along, which looks at the two strings and at whether `predictions` is
 * an array.
 */
import { getBaseRestClient } from '@/api/client'
import { isObject, isString } from '@/core/guards'

export interface AddressPrediction {
  place_id: string
  /** The whole address, for the list. */
  description: string
  /** The part of it that goes into the field. */
  structured_formatting?: { main_text?: string }
}

export interface AddressAutocompleteResponse {
  status: string
  result: string
  predictions: AddressPrediction[]
}

interface AddressRequest {
  address: string
  countryCode: string
  /** Kinds of places, joined by commas. */
  types?: string | undefined
}

/**
 * The entries themselves are not looked at: an empty list passes, and so does a list whose entry
 * has no `place_id`.
 */
export function isAddressAutocompleteResponse(value: unknown): value is AddressAutocompleteResponse {
  return (
    isObject(value) && isString(value['status']) && isString(value['result']) && Array.isArray(value['predictions'])
  )
}

export function getAutocompleteAddressApi() {
  return {
    autocompleteAddress: ({ address, countryCode, types }: AddressRequest) =>
      getBaseRestClient().request<AddressAutocompleteResponse>({
        endpoint: '/autocomplete/address',
        query: { address, countryCode, types, cors: '1' },
        guard: isAddressAutocompleteResponse,
        silent: true,
      }),
  }
}
