import { reloadAccount, showWithdrawn, useBonusModule } from '@/bonuses'
import { useI18n } from '@/core/app/i18n'
import { useIsStanding } from '@/core/utils/dom'
import { tellOutcome, useFormatMoney } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'

export enum CurrentModal {
  NONE = 'NONE',
  CONFIRM = 'CONFIRM',
  BONUS = 'BONUS',
}

/** Gives what was credited, and nothing when another transfer is under way and nothing was sent. */
export type Withdraw = () => Promise<number | null | undefined>

/** Runs a withdrawal of bonuses behind a confirmation. `onEnd` is called when its success or failure has been closed. */
export function useBonusWithdrawal(getMoney: () => string, onEnd: () => void) {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()
  const { state } = useBonusModule()
  const isStanding = useIsStanding()

  const currentModal = shallowRef(CurrentModal.NONE)
  /** As it was at the tap, then what was credited: the wallet's figures fall to 0 while the success window stands. */
  const amount = shallowRef('')
  let operation: Withdraw | undefined
  const isRunning = shallowRef(false)

  function withdrawBonus(withdraw: Withdraw): void {
    if (isRunning.value) return
    operation = withdraw
    amount.value = getMoney()
    currentModal.value = CurrentModal.CONFIRM
  }

  /** The success waits for the answer: shown earlier, it would tell of money that may never come. */
  async function confirm(): Promise<void> {
    if (!operation || isRunning.value) return
    isRunning.value = true
    const dialog = await tellOutcome(operation, {
      showDone(credited) {
        if (credited) amount.value = formatMoney(credited, { currency: state.bonusWalletCurrencyCode })
        if (credited && !isStanding()) return showWithdrawn(amount.value)
        currentModal.value = credited ? CurrentModal.BONUS : CurrentModal.NONE
        return undefined
      },
      failureTitle: $t('DUV2_DEPOSIT_ERROR'),
      reload: reloadAccount,
    }).finally(() => (isRunning.value = false))
    if (!dialog) return
    currentModal.value = CurrentModal.NONE
    await dialog.promise
    if (isStanding()) onEnd()
  }

  function close(): void {
    const wasSuccess = currentModal.value === CurrentModal.BONUS
    currentModal.value = CurrentModal.NONE
    if (wasSuccess) onEnd()
  }

  return {
    currentModal: shallowReadonly(currentModal),
    amount: shallowReadonly(amount),
    isRunning: shallowReadonly(isRunning),
    withdrawBonus,
    confirm,
    close,
  }
}
