/*
 * Runs the outside identity check for the customer who opens the page. A customer whose
 * verification has failed is led away with a question; otherwise launchSdk fetches a token, builds
 * one set of options and tries the phone's screens first, then a frame in the page. Both ways
 * report status changes through reloadStatus and renew their token through the same options. The
 * customer can leave or log out during any wait, so the steps check again after awaiting before
 * they touch the page or the router.
 */
import { getVerificationToken, VerificationStatus } from '@/api'
import { getApiClient, isTransportError } from '@/api/client'
import { useI18n, useI18nLocale } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { askAnywhere, DialogAction, PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { isSecureAddress, StringUtils } from '@/core/utils/text'
import { useCustomerDataStore, useCustomerMemory, useUserStore } from '@/customer/session'
import { initSumSub } from '@/device/phone'
import { getNativeAppConfig, type IdentityOptions } from '@/device/plugins'
import { onBeforeUnmount, type Ref } from 'vue'
import { useOpening } from '../page/useOpening'
import { useStepDialog } from '../page/useStepDialog'

const getAccessToken = () =>
  getVerificationToken(getApiClient(), (data) => data.queries.verification.getToken, { options: {} })

/** Starts the outside identity service: on the phone's own screens, or inside the container. */
export function useIdentityService(container: Readonly<Ref<HTMLElement | null>>) {
  const { $t } = useI18n()
  const { lang } = useI18nLocale()
  const router = useAppRouter()
  const siteConfig = useSiteConfigStore()
  const customer = useCustomerDataStore()
  const user = useUserStore()
  const { isLoggedIn } = useIsLoggedIn()
  const { showDialog } = useDialogs()
  const { tell } = useStepDialog('identity-service')
  const isStanding = useIsStanding()
  const rememberCustomer = useCustomerMemory()

  // Reaches only the frame: launchWebSdk removes it and its message listener on abort. The phone's
  // screens get no such signal and may outlive the page.
  const leaving = new AbortController()
  onBeforeUnmount(() => leaving.abort())

  function reloadStatus(): void {
    // A status change can arrive after the customer has logged out, when there is no record to
    // load.
    if (isLoggedIn.value) void user.loadCustomerData(true)
  }

  async function showError(message: string): Promise<void> {
    if (await tell({ message, buttons: [{ kind: 'base' }] })) router.back()
  }

  // The page is left before the question is asked, so the dialog stands over the previous page.
  // Closing it leaves the customer there; only the additional button leads on to support.
  async function leaveAsFailed(): Promise<void> {
    const texts = customer.isVerificationPurseCheck
      ? 'DUV2_PURSE_CHECK_VERIFY_FAILED'
      : 'DUV2_VERIFICATION_VERIFY_FAILED'
    await router.backAsync()
    const answer = await askAnywhere({
      presetName: PresetName.CONFIRM,
      options: {
        width: 'small',
        title: $t(`${texts}_TITLE`),
        confirmMessage: $t(`${texts}_DESC`),
        buttons: [
          { label: $t(`${texts}_BTN`), action: DialogAction.ADDITIONAL_BUTTON },
          { label: $t('JSP_PCL_FBOT_CLOSE') },
        ],
      },
    })
    if (answer === DialogAction.ADDITIONAL_BUTTON) await router.push({ name: RouteName.SUPPORT })
  }

  function showPurseMask(mask: string) {
    showDialog({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        iconName: 'attention-outline',
        iconKind: 'default',
        confirmMessage: $t('DUV2_VERIFY_PURSE_CHECK_SHOW_MASK', { mask: StringUtils.escapeSpecialCharacters(mask) }),
        buttons: [{ kind: 'base' }],
      },
    })
  }

  /** Empty after a failure that the customer has been told of. The phone's screens ask also when the page has gone. */
  async function newAccessToken(isMaskShown = false): Promise<string> {
    // Taken before the request and compared after it, so a token that arrives once another
    // customer has logged in is dropped.
    const isSameCustomer = rememberCustomer()
    try {
      const { token, purseMask } = await getAccessToken()
      if (!isSameCustomer()) return ''
      // Not awaited: the caller gets its empty answer at once, while the dialog may stay open for
      // long.
      if (!token) void showError($t('DUV2_TECHNICAL_ERROR'))
      else if (isMaskShown && purseMask && isStanding()) showPurseMask(purseMask)
      return token ?? ''
    } catch (error) {
      // Failures of the connection are not told here. On the first request they leave through
      // launchSdk to the opening callback; on a renewal they reach whoever asked for the token.
      if (isTransportError(error)) throw error
      void showError(convertToBaseError(error).message)
      return ''
    }
  }

  // False means that the phone's screens could not be started, whatever the reason, and makes
  // launchSdk try the frame.
  async function launchOnPhone(options: IdentityOptions): Promise<boolean> {
    try {
      await initSumSub(options, reloadStatus)
      // Beneath the screens stands the page that the customer came from: a deposit perhaps, which waits for the result.
      if (isStanding()) router.back()
      return true
    } catch (error) {
      logger.error('Failed runCustomerVerification', error)
      return false
    }
  }

  async function launchInPage(options: IdentityOptions): Promise<void> {
    try {
      // Loaded only when the frame is needed. Inside the try, a failed download ends in the same
      // message as a failed start.
      const { launchWebSdk } = await import('./identitySdk')
      // The import takes time, in which the container may have gone.
      if (!container.value || !isStanding()) return
      await launchWebSdk({
        ...options,
        container: container.value,
        title: $t('DUV2_VERIFY_PAGE_TITLE'),
        // The service's frame cannot reach the files of the package.
        stylesheetUrl: `${getNativeAppConfig().appDefaultOrigin}/styles/sumsub.css?v=1.0.2`,
        onStatusChanged: reloadStatus,
        signal: leaving.signal,
      })
    } catch (error) {
      logger.error('The identity service could not be started', error)
      void showError($t('DUV2_TECHNICAL_ERROR'))
    }
  }

  async function launchSdk(): Promise<void> {
    // Read before the token is requested. The renewal below compares this login with the current
    // one, so reading it later could tie the check to the wrong customer.
    const { login, email } = customer
    // The mask is asked for here only; renewals use the default and do not show the dialog again.
    const token = await newAccessToken(true)
    if (!token || !isStanding()) return
    const options: IdentityOptions = {
      token,
      email,
      language: lang.value.toLowerCase() || 'ru',
      // A check that one customer has begun must not go on with the token of the next.
      newAccessToken: async () => (isLoggedIn.value && customer.login === login ? newAccessToken() : ''),
      isProdMode: siteConfig.isSumSubWebSdkInProdMode,
      url: isSecureAddress(siteConfig.sumSubUrl) ? siteConfig.sumSubUrl : '',
    }
    // A purse check goes straight to the frame. For the others the frame is the fallback, and an
    // address that was replaced by an empty one makes launchWebSdk reject, which ends in the
    // technical error.
    if (customer.isVerificationPurseCheck || !(await launchOnPhone(options))) await launchInPage(options)
  }

  return useOpening(async () => {
    // A logged-out visitor whose status is not FAILED passes both branches, and nothing starts.
    if (customer.verificationStatus === VerificationStatus.FAILED) await leaveAsFailed()
    else if (isLoggedIn.value) await launchSdk()
  })
}
