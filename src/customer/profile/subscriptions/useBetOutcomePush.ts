import { noop } from '@/core/async'
import { usePushNotificationSettingsStore } from '@/support'
import { useLoadBeforeSaving } from './useLoadBeforeSaving'

/** Loads and changes which ends of bets arrive as pushes. */
export function useBetOutcomePush() {
  const settings = usePushNotificationSettingsStore()
  const { isReady, reload } = useLoadBeforeSaving(settings.fetchSettings)

  async function change(save: () => Promise<void>): Promise<void> {
    if (!(await isReady())) return
    try {
      await save()
    } catch (error) {
      // The store shows a choice at once, also one that the server then refuses.
      reload().catch(noop)
      throw error
    }
  }

  return {
    reload,
    toggle: () => change(settings.toggleBetOutcomePush),
    chooseWinOnly: (isWinOnly: boolean) => change(() => settings.saveIsWinOnlyBetOutcomePushEnabled(isWinOnly)),
  }
}
