import { useI18n } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { standInPhone } from '@/device/testing/standInPhone'
import { expect, it, vi } from 'vitest'
import { useCopyToClipboard, useTooltipStore } from '.'

it('shows a notice for 1.5 s unless it says otherwise, and each for its own time', () => {
  vi.useFakeTimers()
  const store = useTooltipStore()
  // A duration of 0 counts as none, so this notice gets 1,500 ms and still stands at 1,499.
  store.showTooltip({ notificationText: 'first', duration: 0 })
  vi.advanceTimersByTime(1_499)
  expect(store.tooltip?.notificationText).toBe('first')
  // The first notice has 1 ms left here. Were its timer not cleared, it would take the second one
  // down almost at once.
  store.showTooltip({ notificationText: 'second', duration: 3_000 })
  vi.advanceTimersByTime(2_999)
  expect(store.tooltip?.notificationText).toBe('second')
  vi.advanceTimersByTime(1)
  expect(store.tooltip).toBeNull()
})

it('confirms a copied text, and says nothing when the phone refuses it', async () => {
  vi.useFakeTimers()
  const warn = vi.spyOn(logger, 'warn').mockReturnValue()
  let clipboard = ''
  standInPhone({ clipboard: { copy: async (text) => void (clipboard = text) } })
  const { copy } = useCopyToClipboard()
  const store = useTooltipStore()

  await copy({ data: 'code', isProfileModalTooltip: true })
  expect(clipboard).toBe('code')
  expect(store.tooltip).toMatchObject({ notificationText: useI18n().$t('DUV2_COPY_TEXT'), isProfileModalTooltip: true })
  // Without data an empty text is copied, which replaces the code from before.
  await copy({ notificationText: 'Bet number copied' })
  expect(clipboard).toBe('')
  expect(store.tooltip?.notificationText).toBe('Bet number copied')

  // Lets the last notice run out, so that null below proves that the refused copy showed none.
  vi.runAllTimers()
  standInPhone()
  await copy({ data: 'code' })
  expect(store.tooltip).toBeNull()
  expect(warn).toHaveBeenCalledWith('Failed to copy text to clipboard', expect.any(Error))
})
