import { flushPromises } from '@vue/test-utils'
import { beforeEach, vi } from 'vitest'
import { useI18nStore } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useUserStore } from '@/customer/session'
import { useAnalytics } from '@/device/services/analytics'

/** Every test of the file begins with a logged-in customer who has two saved cards. Texts are their keys. */
export function useCustomerAtTheTill() {
  const current = useBackendInTests()
  let sent: string[] = []

  async function settle() {
    await current.server.settle()
    await flushPromises()
  }

  beforeEach(async () => {
    const send = fetch
    vi.stubGlobal('fetch', (address: string, init: { body?: string }) => {
      sent.push(`${address} ${init.body}`)
      return send(address, init)
    })
    vi.spyOn(useAnalytics(), 'push').mockReturnValue()
    vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
    vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
    await useSiteConfigStore().updateSiteConfigSettings()
    await settle()
    await useUserStore().auth({ username: '1000001', password: 'Pass-1234' })
    await settle()
    sent = []
  })

  return {
    settle,
    backend: () => current.server.backend,
    holdAnswer: (operation: string) => current.server.holdAnswer(operation),
    /** Addresses and bodies of all requests since the login. */
    sent: () => sent,
    /** Those that take back an unfinished withdrawal. */
    cancels: () => sent.filter((body) => body.includes('"key":"cancel"')),
  }
}
