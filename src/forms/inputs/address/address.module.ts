/*
 * Finds address suggestions for what the customer types. The action reduces the input to plain
 * text, adds a country, asks the API and drops unusable predictions. The module adds no state of
 * its own, so callers work with the returned list, which is empty after a failure.
 */
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
} from '@/core/app/stores/modules'
import { toError } from '@/core/errors'
import { isObject, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { sanitizeHtml } from '@/core/utils/text/sanitizeHtml'
import { getFormNeighbours } from '../../core/formNeighbours'
import { getAutocompleteAddressApi, type AddressPrediction } from './autocompleteAddressApi'

interface AddressQuery {
  address: string
  /** The customer's own when there is none. */
  countryCode?: string | undefined
  types?: readonly string[] | undefined
}

/** The sanitiser answers with markup, in which "&" has become "&amp;". */
function withoutMarkup(text: string): string {
  // A template's content is inert, and its `textContent` decodes entities: '<b>A</b>&B' ends up as
  // 'A&B'.
  const template = document.createElement('template')
  template.innerHTML = sanitizeHtml(text)
  return template.content.textContent ?? ''
}

const canBeListed = (prediction: unknown) => isObject(prediction) && isString(prediction['description'])

class AddressGetters extends BaseModuleGetters {
  get defaultCountryCode(): string {
    return getFormNeighbours().getCountry().code.toLowerCase()
  }
}

class AddressActions extends BaseModuleActions<BaseModuleState, AddressGetters> {
  /** Never fails: the customer can type an address without suggestions. */
  async findAddressByQuery({ address, countryCode, types }: AddressQuery): Promise<AddressPrediction[]> {
    const text = withoutMarkup(address)
    // Markup without text, such as '<b></b>', costs no request.
    if (!text) return []
    try {
      // `||` also replaces empty strings: a blank country gives the default one, and an empty
      // `types` list, joined to '', is left undefined.
      const { predictions } = await getAutocompleteAddressApi().autocompleteAddress({
        address: text,
        countryCode: countryCode || this.getters.defaultCountryCode,
        types: types?.join(',') || undefined,
      })
      // Filtering inside the `try` means that an answer without a list is logged too, and does not
      // reach the caller as an exception.
      return predictions.filter(canBeListed)
    } catch (error) {
      logger.error(toError(error))
      return []
    }
  }
}

export const Address = createStoreModule(
  { state: BaseModuleState, getters: AddressGetters, mutations: BaseModuleMutations, actions: AddressActions },
  'Address',
)

export const useAddressModule = () => useStoreModule(() => Address)
