import type { SettingsTabs } from '../../enums'
import { useSlipStore } from '../../slip.store'

/** The way into the slip's settings and out of them. */
export function useSlipSettingsEntry() {
  const slip = useSlipStore()

  /** Without a tab they open on the one that was shown last. */
  function openSettings(tab?: SettingsTabs) {
    if (tab) slip.selectSettingsTab(tab)
    slip.setSlipSettingsVisibility(true)
    slip.setSlipFullHeight(true)
  }

  function closeSettings() {
    slip.setSlipFullHeight(false)
    slip.setSlipSettingsVisibility(false)
  }

  return { openSettings, closeSettings }
}
