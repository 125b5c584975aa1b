import { getPhonePlugins, reasonText } from '@/device/plugins'

export async function copyToClipboard(text: string): Promise<void> {
  try {
    const { clipboard } = getPhonePlugins()
    if (!clipboard) throw new Error('The phone offers no clipboard.')
    await clipboard.copy(text)
  } catch (error) {
    // The text itself stays out: it may be a reserve code, and this message reaches the log.
    throw new Error(`Failed to copy text "…" to clipboard: ${reasonText(error)}`, { cause: error })
  }
}
