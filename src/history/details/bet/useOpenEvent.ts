import { BetLine, type HistoryBetItem } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { eventRouteOf } from './betTexts'

/** Leads to the page of a bet's event. Virtual sports have none. */
export function useOpenEvent() {
  const router = useAppRouter()
  return async ({ eventUrl, betLine }: Pick<HistoryBetItem, 'eventUrl' | 'betLine'>): Promise<void> => {
    const eventPage = eventRouteOf(eventUrl)
    if (eventPage && betLine !== BetLine.VSPORTS) await router.push(eventPage)
  }
}
