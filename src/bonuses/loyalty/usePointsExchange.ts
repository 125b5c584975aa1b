import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogComponent, PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { failureMarkup, reloadQuietly } from '@/core/app/ui-state/outcome'
import { POINTS_CURRENCY, tellOutcome, useFormatMoney, usePageLoad, useUserStore, useVisit } from '@/customer/session'
import { ButtonKind } from '@/ui-kit/enums'
import { computed, shallowRef, watch } from 'vue'
import { reloadAccount } from '../shared/reloadAccount'
import { useLoyaltyProgramStore } from './loyaltyProgram.store'
import { usePointsExchangeStore } from './pointsExchange.store'

/** The exchange page: the amount, its button, and the exchange itself. */
export function usePointsExchange() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const formatMoney = useFormatMoney()
  const { showDialog } = useDialogs()
  const loyalty = useLoyaltyProgramStore()
  const terms = usePointsExchangeStore()
  const rememberVisit = useVisit()

  /** As the input shows it. */
  const selectedChoice = shallowRef('0')
  /** Points that fall afterwards do not take this back; the tap tests them again. */
  const isAccepted = shallowRef(false)
  /** From the tap until the page is left. */
  const isServing = shallowRef(false)

  const points = computed(() => Number.parseInt(selectedChoice.value))
  const money = computed(() => formatMoney(terms.oneCoin * points.value, { minimumFractionDigits: 0 }))
  const isBusy = computed(() => isServing.value || terms.isExchanging)
  const isPossible = computed(
    () => terms.oneCoin > 0 && points.value > 0 && points.value >= terms.min && points.value <= loyalty.amountNumber,
  )
  const buttonLabel = computed(() => {
    if (isBusy.value) return $t('DUV2_PROCESSING')
    return isAccepted.value ? `${$t('DUV2_EXCHANGE_FOR')} ${money.value}` : $t('BONUS_WIDGET_EXCHANGE_BUTTON')
  })

  function enter(amount: string | number) {
    selectedChoice.value = String(amount)
    isAccepted.value = isPossible.value
  }
  watch(isPossible, (possible) => (isAccepted.value ||= possible))

  const { isLoading, failure, reload } = usePageLoad(async (isSameVisit) => {
    const choiceBefore = selectedChoice.value
    await terms.getEncashBonusData()
    await loyalty.getBonusLoyalty()
    // From the second visit on the field is there before the answers, and may have been typed in.
    if (isSameVisit() && selectedChoice.value === choiceBefore) enter(terms.min)
  })

  async function send(): Promise<void> {
    const frame = { modalComponent: DialogComponent.BonusWithdrawalModal, fullHeight: true, isFullHeightCentered: true }
    // Worded now: the input may change while the answer is on its way.
    const paid = {
      title: `${$t('DUV2_YOU_EXCHANGE')} ${formatMoney(points.value, { currency: POINTS_CURRENCY })}`,
      confirmMessage: $t('DUV2_CREDITED_TO_THE_ACCOUNT'),
      money: money.value,
      buttons: [{ kind: ButtonKind.BASE }],
    }
    await tellOutcome(() => terms.doEncashBonus(points.value), {
      showDone: (isSent) =>
        isSent ? showDialog({ presetName: PresetName.ALERT_SUCCESS, options: { ...frame, ...paid } }) : undefined,
      showFailed(failure) {
        const options = {
          title: $t('DUV2_MODALTITLE_ATTENTION'),
          confirmMessage: failureMarkup(failure),
          buttons: [{ kind: ButtonKind.PRIMARY }],
        }
        return showDialog({ presetName: PresetName.ALERT_WARNING, options: { ...frame, ...options } })
      },
      reload: () => reloadQuietly(useUserStore().loadUserData(true), reloadAccount()),
    })
  }

  async function exchange(): Promise<void> {
    if (isBusy.value) return
    if (!isPossible.value) {
      showDialog({ presetName: PresetName.ALERT_WARNING, options: { title: $t('DUV2_UNAVAILABLE_OPERATION') } })
      return
    }
    const isSameVisit = rememberVisit()
    isServing.value = true
    try {
      await send()
      if (isSameVisit()) await router.backAsync()
    } finally {
      isServing.value = false
    }
  }

  return {
    selectedChoice,
    points,
    isAccepted,
    isBusy,
    buttonLabel,
    /** The page has no figures to show yet: zeros would look like the customer's. */
    isWaiting: computed(() => isLoading.value && !(terms.oneCoin && loyalty.bonusLoaded)),
    failure,
    reload,
    enter,
    exchange,
  }
}
