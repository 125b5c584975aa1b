import { computed } from 'vue'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { StringUtils } from '@/core/utils/text'
import { useCustomerDataStore } from '@/customer/session'
import {
  IdentificationLoadPageParameter,
  IdentificationPhase,
  useIdentificationState,
  useIdentifiedUser,
} from '@/identification'
import type { VButtonProps } from '@/ui-kit/base/VButtonProps'
import { ButtonKind, IconName } from '@/ui-kit/enums'
import { IdentificationStatusButtonId } from '../records'

export interface IdentificationStatusProperties {
  title: string
  /** May hold markup. */
  text?: string | undefined
  cmsKey?: string | undefined
  buttonsProperties: readonly (VButtonProps & { id: IdentificationStatusButtonId })[]
}

const { CHECK_STATUS, RETRY, CLOSE, TO_SUPPORT } = IdentificationStatusButtonId

/** What the lists show in place of their systems while the customer may not pay yet. */
export function usePaymentsIdentification() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const { identificationPhase } = useIdentifiedUser()
  const { setIdentificationLoadPageParameters } = useIdentificationState()

  const oneButton = (id: IdentificationStatusButtonId, label: string, iconName?: IconName) => [
    { id, label, iconName, kind: ButtonKind.PRIMARY, fullWidth: true },
  ]

  const identificationStatusProperties = computed((): IdentificationStatusProperties => {
    const retry = oneButton(RETRY, $t('JS_MOBILE_IDENT_HUB_ESIA_RETRY_BTN'), IconName.SHIELD)
    switch (identificationPhase.value) {
      case IdentificationPhase.InProgress:
        return {
          title: $t('DUV2_IDENTIFICATION_IN_PROGRESS_MODAL_TITLE'),
          text: $t('DUV2_IDENTIFICATION_IN_PORGRESS_FOR_DEPOSITS_MODAL'),
          buttonsProperties: oneButton(CHECK_STATUS, $t('DUV2_IDENTIFICATION_CHECK_STATUS_BUTTON')),
        }
      case IdentificationPhase.UnregisteredWalletId:
        return {
          title: $t('DUV2_UNREGISTERED_WALLET_ID_ERROR_TITLE'),
          text: $t('DUV2_UNREGISTERED_WALLET_ID_ERROR_MESSAGE'),
          buttonsProperties: retry,
        }
      case IdentificationPhase.Blocked:
        return {
          title: $t('DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_TITLE', {
            mobile: StringUtils.useUnbreakableCharacters(customer.phoneDecodedString),
          }),
          cmsKey: 'DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_DESCRIPTION',
          buttonsProperties: oneButton(CLOSE, $t('DUV2_CLOSE')),
        }
      case IdentificationPhase.RemovedAccount:
        return {
          title: $t('DUV2_TSUPIS_ACCOUNT_REMOVED_ERROR_TITLE'),
          text: $t('DUV2_TSUPIS_ACCOUNT_REMOVED_ERROR_TO_SUPPORT_DESCRIPTION'),
          buttonsProperties: oneButton(TO_SUPPORT, $t('DUV2_ERROR_BTN_SUPPORT')),
        }
      case IdentificationPhase.PassportExpired:
        return {
          title: $t('DUV2_IDENTIFICATION_PASSPORT_EXPIRED_ERROR_TITLE'),
          text: $t('DUV2_IDENTIFICATION_PASSPORT_EXPIRED_ERROR_DESCRIPTION'),
          buttonsProperties: retry,
        }
      default:
        return {
          title: $t('JS_U_NOT_IDENTIFIED'),
          text: $t('DUV2_IDENTIFICATION_NEEDED_FOR_DEPOSITS'),
          buttonsProperties: retry,
        }
    }
  })

  function onIdentificationStatusButtonClick(id: IdentificationStatusButtonId) {
    if (id === CLOSE) router.back()
    else if (id === TO_SUPPORT) void router.push({ name: RouteName.SUPPORT })
    else {
      setIdentificationLoadPageParameters([IdentificationLoadPageParameter.SkipInfo])
      void router.push({ name: RouteName.IDENTIFICATION })
    }
  }

  return { identificationStatusProperties, onIdentificationStatusButtonClick }
}
