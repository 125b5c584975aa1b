import { useTheme } from '@/core/app/ui-state/theme'
import { getLetteringBackground, getSportBackgroundColor, type Sport } from '@/sportline/data'
import { computed } from 'vue'

/** The colour of headline and top bar; none for a sport without one. */
export function useSportBackground(getSport: () => Sport | undefined) {
  const { theme } = useTheme()
  return computed(() => getLetteringBackground(getSportBackgroundColor(theme.value, getSport())))
}
