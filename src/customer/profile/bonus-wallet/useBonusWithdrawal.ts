import { isAnswerLost } from '@/bonuses'
import { useI18n } from '@/core/app/i18n'
import { convertToBaseError } from '@/core/errors'
import { useIsStanding } from '@/core/utils/dom'
import { shallowReadonly, shallowRef } from 'vue'
import { useFailureDialog } from '../shared/useFailureDialog'

export enum CurrentModal {
  NONE = 'NONE',
  CONFIRM = 'CONFIRM',
  BONUS = 'BONUS',
}

/** Runs a withdrawal of bonuses behind a confirmation. `onEnd` is called when its success or failure has been closed. */
export function useBonusWithdrawal(getMoney: () => string, onEnd: () => void) {
  const { $t } = useI18n()
  const isStanding = useIsStanding()
  const tellFailure = useFailureDialog()

  const currentModal = shallowRef(CurrentModal.NONE)
  /** As it was at the tap: the wallet's figures fall to 0 while the success window stands. */
  const amount = shallowRef('')
  let operation: (() => Promise<void>) | undefined
  const isRunning = shallowRef(false)

  function withdrawBonus(withdraw: () => Promise<void>): void {
    if (isRunning.value) return
    operation = withdraw
    amount.value = getMoney()
    currentModal.value = CurrentModal.CONFIRM
  }

  /** The success waits for the answer: shown earlier, it would tell of money that may never come. */
  async function confirm(): Promise<void> {
    if (!operation || isRunning.value) return
    isRunning.value = true
    try {
      await operation().finally(() => (isRunning.value = false))
      currentModal.value = CurrentModal.BONUS
    } catch (error) {
      currentModal.value = CurrentModal.NONE
      // Without an answer nobody may say that the money was not credited; the figures that are loaded next will tell.
      const title = $t(isAnswerLost(error) ? 'JS_CAPTION_ATTENTION' : 'DUV2_DEPOSIT_ERROR')
      await tellFailure(convertToBaseError(error), title)
      if (isStanding()) onEnd()
    }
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
