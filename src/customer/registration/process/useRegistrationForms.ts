import { getFreebetData } from '@/api'
import { getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { AppUnexpectedError } from '@/core/errors'
import type { FormUiFields } from '@/core/utils/form'
import { PhoneNumberParser } from '@/core/utils/phone'
import { useCaptchaStore, useCountryStore } from '@/customer/session'
import { computed, shallowRef } from 'vue'
import { useAcceptTsupisTermsModule } from '../agreements/acceptTsupisTerms.module'
import { getCaptchaFields } from '../forms/captchaFields'
import { getFormSchema } from '../forms/fieldMapping'
import {
  chooseMainForm,
  hasTsupisTerms,
  normalizeFormData,
  readJsonSchema,
  type RegistrationForm,
} from '../forms/serverForm'
import { useRegistrationModule } from '../registration.module'

export function normalizeForCountry<Form extends RegistrationForm>(form: Form): Form {
  const { countriesData, countryCode } = useCountryStore()
  return normalizeFormData(form, new PhoneNumberParser(countriesData, countryCode))
}

/** The main form, with all that the application adds to it. */
export function useRegistrationForms() {
  const { state, mutations, actions } = useRegistrationModule()
  const terms = useAcceptTsupisTermsModule()
  const siteConfig = useSiteConfigStore()
  const country = useCountryStore()
  const captcha = useCaptchaStore()

  const isFormLoaded = shallowRef(false)
  /** Takes the place of the promotion that came with the forms. */
  const linkedPromotion = shallowRef<{ freeBetBcode: string | null }>()

  const mainForm = computed(() => {
    const form = chooseMainForm(state.availableForms)
    return form && normalizeForCountry(form)
  })

  const currentRegistrationForm = computed(() => {
    const form = mainForm.value
    if (!isFormLoaded.value || !form?.formName) return undefined
    const { formsEmailHintsEnabled, formsEmailHints } = siteConfig
    const { phonePrefix } = country.currentCustomerCountryData
    const { schema, uiSchema } = getFormSchema(form, { phonePrefix, formsEmailHintsEnabled, formsEmailHints })
    const fields = { ...uiSchema.fields, ...getCaptchaFields(captcha.registrationCaptchaType), ...versionFields(form) }
    return { schema, uiSchema: { ...uiSchema, fields } }
  })

  function versionFields(form: RegistrationForm): FormUiFields['fields'] {
    const versions = terms.state.agreementVersions
    if (!versions || !hasTsupisTerms(form)) return {}
    return {
      ACCEPTED_OFFER: { hidden: true, default: versions.offer?.version },
      ACCEPTED_PDA: { hidden: true, default: versions.personalDataAgreement?.version },
    }
  }

  /** Forms that are of no use are not kept, so that the next try asks the server again. */
  function requireMainForm(): RegistrationForm {
    try {
      const form = mainForm.value
      if (!form) throw new AppUnexpectedError({ message: 'Available registration form is not found', silent: true })
      readJsonSchema(form)
      return form
    } catch (error) {
      mutations.forgetForms()
      throw error
    }
  }

  /** Fails when there is no form that could be drawn and sent. */
  async function loadMainForm(): Promise<void> {
    if (isFormLoaded.value) return
    await actions.fetchForms()
    if (hasTsupisTerms(requireMainForm())) await terms.actions.fetchTsupisLegalAgreementsVersions()
    isFormLoaded.value = true
  }

  async function fetchFreeBetData(freeBetActionUrl: string): Promise<void> {
    linkedPromotion.value = await getFreebetData(
      getApiClient(),
      (data) => data.queries.registration.getAvailableForms,
      {
        options: { freeBetActionUrl },
      },
    )
  }

  return {
    isFormLoaded,
    mainForm,
    currentRegistrationForm,
    freeBetBcode: computed(() => (linkedPromotion.value ?? state.availableForms)?.freeBetBcode),
    loadMainForm,
    fetchFreeBetData,
  }
}
