import { noop } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { shallowReadonly, shallowRef, watch } from 'vue'
import { useTwoFactorAuthenticationModule } from '../twoFactorAuthentication.module'
import { useReserveKeysDialog } from '../useReserveKeysDialog'
import { useTfaRequests } from '../useTfaRequests'

const qrCodeSize = 150

/** Gets a new key for the authenticator app, and switches the second factor on with the first code made from it. */
export function useTfaSetUp(form: Parameters<typeof useTfaRequests>[0]) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const { state, actions } = useTwoFactorAuthenticationModule()
  const { isPending, attempt, sendCode } = useTfaRequests(form)
  const { showReserveKeys } = useReserveKeysDialog()
  /** Meanwhile the module holds the key of the last visit, which the customer must not add to the app. */
  const isKeyLoading = shallowRef(false)

  async function loadKey() {
    isKeyLoading.value = true
    await attempt(actions.getAuthenticatorUri())
    isKeyLoading.value = false
  }

  async function processEnable(code: string) {
    await sendCode(() => actions.enableTFA({ secret: state.secret, code }))
    const texts = { title: $t('DUV2_TFA_SYNC_SUCCESS'), confirmMessage: $t('DUV2_TFA_SAVE_RESERVED_KEYS') }
    showReserveKeys(texts, finish)
  }

  function finish() {
    void actions.updateAppData()
    if (router.getName() === RouteName.TWO_FACTOR_AUTHENTICATION) router.back()
  }

  watch(
    () => state.secret,
    // A phone does without the picture.
    (secret) => secret && actions.getQRCode({ imageSize: qrCodeSize, secret }).catch(noop),
  )
  void loadKey()

  return { isKeyLoading: shallowReadonly(isKeyLoading), isPending, loadKey, processEnable }
}
