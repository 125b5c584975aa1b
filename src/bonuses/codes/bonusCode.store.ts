/*
 * Sends a bonus code and keeps either the activated bonus or the server's refusal, never both.
 * Results are stored only if the customer is still the one who sent the code, and the end of the
 * session clears them.
 */
import { doActivateBonusCode, type ActivatedBonusCode } from '@/api'
import { getApiClient, isRefusal } from '@/api/client'
import { rethrowSessionEnd } from '@/core/app/ui-state/outcome'
import { toError } from '@/core/errors'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

const noError = { message: '', value: '' }

/** How the last bonus code has fared. */
export const useBonusCodeStore = defineStore('bonus-code', () => {
  const rememberCustomer = useCustomerMemory()

  /** The server's words, and the code that it has refused. */
  const activateBonusCodeError = shallowRef(noError)
  const activateBonusCodeSuccess = shallowRef<ActivatedBonusCode | null>(null)

  function forget() {
    activateBonusCodeError.value = noError
    activateBonusCodeSuccess.value = null
  }
  useSessionEnd(forget)

  /** A refused code is no failure. */
  async function activateBonusCode(bonusCode: string): Promise<void> {
    const isSameCustomer = rememberCustomer()
    // Clears the last result before asking, so that it does not stand beside the new code while
    // the answer is awaited.
    forget()
    try {
      const answer = await doActivateBonusCode(getApiClient(), (data) => data.mutations.bonuses.joinByBonusCode, {
        options: { bonusCode: bonusCode.trim() },
      })
      if (isSameCustomer()) activateBonusCodeSuccess.value = answer
    } catch (error) {
      rethrowSessionEnd(error)
      // Only a no from the operation itself counts as a refusal. A request turned away earlier,
      // for instance for a captcha, is thrown on.
      if (!isRefusal(error)) throw error
      // Keeps the code as it was passed in, although it was sent without surrounding blanks.
      if (isSameCustomer()) activateBonusCodeError.value = { message: toError(error).message, value: bonusCode }
    }
  }

  return { activateBonusCodeError, activateBonusCodeSuccess, activateBonusCode }
})
