import { ApiRequestAbortedError } from '@/api/client'
import { toError } from '@/core/errors'
import { useServerCookies } from '@/core/app/composables/useServerCookies'
import { logger } from '@/core/logging'
import { QueryParameterName, useQueryParameters } from '@/core/routing'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { provideRetargetingEntries } from '@/device/services/analytics'
import { startAttribution } from '@/device/services/attribution'
import { keepReserveDomains, reportDomains } from '@/device/services/domains'
import { getDeepLinkParameter } from '@/device/links'
import { getNativeAppConfig } from '@/device/plugins'
import { providePushSettingsDialog } from '@/device/push'
import { offerUpdates } from '@/device/services/update'
import { askForPushSettings, createUpdateDialogs } from './dialogs'

/** Services of the phone that the first screen can do without. */
export const companions = [
  () => void startAttribution().then(setAffiliateCookies),
  () => providePushSettingsDialog(askForPushSettings),
  offerRetargeting,
  () => offerUpdates(createUpdateDialogs()),
  keepReserveDomains,
  reportDomains,
]

function offerRetargeting(): void {
  const siteConfig = useSiteConfigStore()
  provideRetargetingEntries(() => (siteConfig.zetaDSPisEnabled ? siteConfig.zetaDSPConfig : []))
}

/** By them the server knows who has brought the customer. */
async function setAffiliateCookies(): Promise<void> {
  const { wm } = getNativeAppConfig()
  const qtag = useQueryParameters().getParameter(QueryParameterName.QTAG) || getDeepLinkParameter('qtag')
  const cookies = [
    ...(/^\d+$/.test(wm) ? [{ name: 'wm', value: wm }] : []),
    ...(qtag ? [{ name: 'qtag', value: qtag }] : []),
  ]
  const { set } = useServerCookies()
  const setAll = () => Promise.all(cookies.map(set))
  await setAll()
    // A login or logout right after the start drops what is under way, and the partner would lose this customer.
    .catch((error: unknown) => (error instanceof ApiRequestAbortedError ? setAll() : Promise.reject(toError(error))))
    .catch((error: unknown) => logger.warn('[Phone] Failed to set a cookie', error))
}
