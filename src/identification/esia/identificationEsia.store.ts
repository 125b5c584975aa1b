/*
 * Covers both ends of the ESIA login: the address to send the customer to, and the report to the
 * server after the return. The site's configuration chooses between two ways, and both methods
 * look at it when they are called. A flag for a login under way is kept here too, for callers to
 * set and clear.
 */
import { esiaDataFetch, EsiaIdentificationType, esiaRedirect, getEsiaAouth2Link } from '@/api'
import { getApiClient, getAppOrigin } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { readEsiaResponse } from './readEsiaResponse'

const { ETSUPIS, NATIVE } = EsiaIdentificationType

/** The login with the state services (ESIA): directly, or through the payment centre's page, as the site says. */
export const useIdentificationEsia = defineStore('identification-esia', () => {
  const site = useSiteConfigStore()
  const isExternalLoginInProcess = shallowRef(false)

  const config = computed(() => site.identificationBlock?.esiaIdentificationConfig)
  // Null while there is no configuration; both methods below then throw instead of picking a way.
  const esiaIdentificationType = computed(() => config.value?.esiaIdentificationType ?? null)

  function setIsExternalLoginInProcess(isInProcess: boolean): void {
    isExternalLoginInProcess.value = isInProcess
  }

  async function prepareEsiaAouth2Link(): Promise<string> {
    if (esiaIdentificationType.value === NATIVE) {
      const { link } = await getEsiaAouth2Link(
        getApiClient(),
        (data) => data.queries.identification.getEsiaAouth2Link,
        { options: { backUrl: `${getAppOrigin()}/esia-login` } },
      )
      // A missing link comes back as an empty string, so the caller has to check the address; the
      // other way throws when its address is missing.
      return link ?? ''
    }
    if (esiaIdentificationType.value !== ETSUPIS) throw new Error('Esia identification type corrupted')
    if (!config.value?.etsupisEsiaRedirectUrl) throw new Error('Esia identification link corrupted')
    return config.value.etsupisEsiaRedirectUrl
  }

  /** Tells the server that the customer has come back, with the query of the return address. */
  async function submitEsiaData(query: Readonly<Record<string, unknown>>): Promise<void> {
    if (esiaIdentificationType.value === NATIVE) {
      await esiaDataFetch(
        getApiClient(),
        (data) => data.mutations.identification.esiaDataFetch,
        { options: readEsiaResponse(query) },
        // The code works once.
        { retry: 0 },
      )
    } else if (esiaIdentificationType.value === ETSUPIS) {
      // This way passes nothing on from the query: the call itself is the report.
      await esiaRedirect(getApiClient(), (data) => data.mutations.identification.esiaRedirect, { options: {} })
    } else throw new Error('Esia identification type corrupted')
  }

  return {
    esiaIdentificationType,
    isExternalLoginInProcess,
    setIsExternalLoginInProcess,
    prepareEsiaAouth2Link,
    submitEsiaData,
  }
})
