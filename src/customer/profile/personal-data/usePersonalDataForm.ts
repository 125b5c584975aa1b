/*
 * Describes the personal data form to the form engine and saves what it submits. The description
 * is computed from the customer's data, so defaults and labels follow the stores. Only city and
 * address can be edited; the other fields are disabled and merely show what is known. A submit
 * passes through `save`, which ends in a tooltip or in the failure dialog.
 */
import { useI18n } from '@/core/app/i18n'
import { useTooltipStore } from '@/core/app/ui-state/dialogs'
import { convertToBaseError } from '@/core/errors'
import { isString } from '@/core/guards'
import { useIsStanding } from '@/core/utils/dom'
import { DEFAULT_CURRENCY, useCurrency, useCustomerDataStore, useUserStore } from '@/customer/session'
import { FormTouchedStrategy, FormWidget, type FormOutput, type FormUiSchema } from '@/forms/engine/schema'
import { computed, shallowRef } from 'vue'
import { useFailureDialog } from '../shared/useFailureDialog'
import { CURRENCY_OPTION, PersonalDataField } from './personalDataSchema'

/**
 * An empty text and a value that is not a string both become `undefined`, which `save` takes as
 * not filled in.
 */
const textOrNothing = (value: unknown) => (isString(value) && value ? value : undefined)

export function usePersonalDataForm() {
  const { $t } = useI18n()
  const customer = useCustomerDataStore()
  const { currency } = useCurrency()
  const user = useUserStore()
  const tooltips = useTooltipStore()
  const isStanding = useIsStanding()
  const tellFailure = useFailureDialog()
  const isPending = shallowRef(false)

  // `prefix` and `suffix` are parts of the schema's phone object but are listed beside it here;
  // the order names just the fields of the enum.
  const uiSchema = computed<FormUiSchema>(() => ({
    order: Object.values(PersonalDataField),
    submitButton: { label: $t('JSPACC_SETT_SAVE') },
    fields: {
      phone: {
        title: $t('DUV2_PHONE_INPUT_LABEL'),
        widget: FormWidget.Phone,
        disabled: true,
        options: {
          mask: { placeholder: '', pattern: '' },
          // The field shows the calling code apart.
          disablePlaceholder: customer.phoneDecodedString.replace(/^\+7/, ''),
        },
      },
      prefix: { default: customer.phone.prefix },
      suffix: { default: customer.phone.suffix },
      email: { title: $t('DUV2_EMAIL_INPUT_LABEL'), widget: FormWidget.Email, default: customer.email, disabled: true },
      currency: {
        title: $t('JSPACC_REG_CUR'),
        widget: FormWidget.Select,
        // The server has a name for this one only.
        labels: {
          [CURRENCY_OPTION]: currency.value === DEFAULT_CURRENCY ? $t('DUV2_CURRENCY_NAME_RUB') : currency.value,
        },
        options: { label: $t('JSPACC_REG_CUR') },
        default: CURRENCY_OPTION,
        disabled: true,
      },
      country: { title: $t('JSPACC_REG_COUNTRY'), default: customer.countryName, disabled: true },
      city: { title: $t('JSPACC_REG_CITY'), default: customer.city, touchedStrategy: FormTouchedStrategy.Change },
      address: {
        title: $t('JSPACC_REG_ADDRESS'),
        default: customer.address,
        touchedStrategy: FormTouchedStrategy.Change,
      },
    },
  }))

  async function save({ formData, errors }: FormOutput): Promise<void> {
    // The city pattern admits spaces at the end, so they are cut off here: 'Нижний Новгород ' is
    // sent as 'Нижний Новгород'. The address goes as typed.
    const city = textOrNothing(formData[PersonalDataField.CITY])?.trim()
    const address = textOrNothing(formData[PersonalDataField.ADDRESS])
    // One filled field is enough for a save. With both empty nothing is sent, and no message
    // appears.
    if (errors || (!city && !address)) return
    isPending.value = true
    try {
      // What is named here without a value is not sent; the store would fill it in otherwise.
      await user.updateUserData({ city, address, phone: customer.phone, nickname: undefined })
      if (isStanding()) tooltips.showTooltip({ notificationText: $t('DUV2_DATA_UPDATED') })
    } catch (error) {
      // Not awaited, so `isPending` falls once the request has failed and not when the dialog is
      // closed. If the page has gone, the helper's rejection is not caught here and reaches the
      // application's handler.
      void tellFailure(convertToBaseError(error), $t('JSPDEP_UKASH_DECLINED'))
    } finally {
      isPending.value = false
    }
  }

  return { uiSchema, isPending, save }
}
