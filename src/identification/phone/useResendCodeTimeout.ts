import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { PersistentCountdownTimer } from '@/core/utils/date'
import { onScopeDispose, shallowRef } from 'vue'
import { PhoneValidationStorageKey } from './enums'

/** The wait for another code. Its end is stored, so it goes on while no view shows it, and over a restart. */
export function useResendCodeTimeout() {
  const resendCodeTimeout = shallowRef(0)
  const timer = new PersistentCountdownTimer(
    (seconds) => (resendCodeTimeout.value = seconds),
    PhoneValidationStorageKey.Timeout,
  )
  onScopeDispose(() => timer.stop())

  async function restartResendCodeTimeout(seconds = useSiteConfigStore().smsResendCodeTimer): Promise<void> {
    timer.clear()
    await timer.run(seconds)
  }

  /** Says whether any time was left. */
  async function resumeResendCodeTimeout(): Promise<boolean> {
    const seconds = timer.getCurrentTimeFromLocalStorage()
    if (seconds > 0) await timer.run(seconds)
    return seconds > 0
  }

  return {
    resendCodeTimeout,
    restartResendCodeTimeout,
    resumeResendCodeTimeout,
    pauseResendCodeTimeout: () => timer.pause(),
    clearResendCodeTimeout: () => timer.clear(),
  }
}
