import { useHeaderStore } from '@/core/app/stores/root'
import type { RunnerKey } from '@/core/bus'
import { injectAction } from '@/core/utils/dom'
import { getSlipEntryId, useSlipSelectedEntriesStore } from '@/slip'
import { useSportlineSettingsStore } from '@/sportline/data'
import { provide } from 'vue'
import { provideNearScreen, type DrawingRange } from './nearScreen'

/** What a page gives once to all of its list, in place of properties through every level. */
export enum SportEventsListInjectionKey {
  GetSportPageLocation = 'getSportPageLocation',
  AddToSlip = 'addToSlip',
  IsSlipSelected = 'isSlipSelected',
  GetMainHeaderHeight = 'getMainHeaderHeight',
  GetSportEventsSettings = 'getSportEventsSettings',
}

export interface SportEventsListSettings {
  /** "More" counts runners, not markets. */
  isUsedMoreRunnersCount: boolean
  /** A standing clock that counts down says how many minutes are left. */
  isTimeReversedIndicatorAvailable: boolean
  datePattern: string
}

export type GetListSettings = () => Partial<SportEventsListSettings>

/** Every page with rows calls this. From then on its long lists have rows only near the screen. */
export function provideSportEventsSettings(range?: DrawingRange) {
  const settings = useSportlineSettingsStore()
  const listSettings = (): SportEventsListSettings => ({
    isUsedMoreRunnersCount: settings.isUsedMoreRunnersCount,
    isTimeReversedIndicatorAvailable: settings.isTimeReversedIndicatorAvailable,
    datePattern: settings.sportEventDetailsDatePattern,
  })

  provide(SportEventsListInjectionKey.GetSportEventsSettings, listSettings)
  provideNearScreen(range)
  return { listSettings }
}

export function injectListSettings(): GetListSettings {
  return injectAction<GetListSettings>(SportEventsListInjectionKey.GetSportEventsSettings)
}

export function provideIsSlipSelected() {
  const entries = useSlipSelectedEntriesStore()
  const isSlipSelected = (item?: RunnerKey | null) => (item ? entries.selectedIdsSet.has(getSlipEntryId(item)) : false)

  provide(SportEventsListInjectionKey.IsSlipSelected, isSlipSelected)
  return { isSlipSelected }
}

export function provideGetMainHeaderHeight() {
  const header = useHeaderStore()
  const getMainHeaderHeight = () => header.height

  provide(SportEventsListInjectionKey.GetMainHeaderHeight, getMainHeaderHeight)
  return { getMainHeaderHeight }
}
