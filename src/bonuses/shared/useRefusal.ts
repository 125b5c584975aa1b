/*
 * Refusing takes two calls to the same store action: `ask` requests a preview and puts its cost to
 * the customer, and `refuse` carries the refusal out. `refuse` does not ask by itself, so a caller
 * has to await `ask` and go on only when it gives true.
 */
import type { RefuseBonusRequest } from '@/api'
import { PresetName, useConfirm, useDialogs } from '@/core/app/ui-state/dialogs'
import { rethrowSessionEnd, showFailure } from '@/core/app/ui-state/outcome'
import { tellOutcome, useVisit } from '@/customer/session'
import { ModalWidth } from '@/ui-kit/enums'
import { useProfileBonusesStore } from '../my-bonuses/profileBonuses.store'
import { getRefuseTranslations } from './refuseTexts'
import { useWords } from './words'

/**
 * The flag is left out because `ask` and `refuse` set it themselves: a caller cannot turn a
 * question into a refusal.
 */
type Bonus = Omit<RefuseBonusRequest, 'preview'>

/** Gives up a bonus, once the customer has read what that costs. */
export function useRefusal() {
  const bonuses = useProfileBonusesStore()
  const words = useWords()
  const { $t } = words
  const confirm = useConfirm()
  const rememberVisit = useVisit()

  /** Tells whether the customer has confirmed. Leaving the page is a no. */
  async function ask(bonus: Bonus): Promise<boolean> {
    // Taken before the request, so that an answer arriving after the customer has left opens no
    // dialog.
    const isSameVisit = rememberVisit()
    try {
      const cost = await bonuses.refuseBonus({ ...bonus, preview: true })
      if (!cost || !isSameVisit()) return false
      const isConfirmed = await confirm({
        ...getRefuseTranslations(cost, words),
        width: ModalWidth.SMALL,
        buttons: [{ label: $t('DUV2_BONUSES_REFUSE_BUTTON') }],
      })
      // Checked again, since the page may have been left while the question was open.
      return isConfirmed && isSameVisit()
    } catch (error) {
      rethrowSessionEnd(error)
      if (isSameVisit()) await showFailure(error, $t('DUV2_BONUSES_REFUSE_FAILED_TITLE')).promise
      return false
    }
  }

  /** Ends when the customer has closed the dialog that tells of the outcome. */
  async function refuse(bonus: Bonus, reload: () => Promise<unknown>, onRefused?: () => void): Promise<void> {
    const dialog = await tellOutcome(() => bonuses.refuseBonus({ ...bonus, preview: false }), {
      showDone(answer) {
        // Without an answer there is no success to tell, and `onRefused` is not called.
        if (!answer) return undefined
        onRefused?.()
        return useDialogs().showDialog({
          presetName: PresetName.ALERT_SUCCESS,
          options: {
            title: $t('DUV2_BONUSES_REFUSE_SUCCESS_TITLE'),
            confirmMessage: $t('DUV2_BONUSES_REFUSE_SUCCESS_DESCRIPTION'),
          },
        })
      },
      failureTitle: $t('DUV2_BONUSES_REFUSE_FAILED_TITLE'),
      reload,
    })
    // There may be no dialog, and then this ends at once.
    await dialog?.promise
  }

  return { ask, refuse }
}
