import { BonusCampaignType } from '@/api'
import { GqlApiServiceError } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { reloadQuietly } from '@/core/app/ui-state/outcome'
import { noop, sleep, Timer } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { useVisit } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'
import { useProfileBonusesStore } from './profileBonuses.store'

/** The server may go on naming an end that has passed, or a new one with each answer. */
const restAfterEnd = 10_000

/** Keeps the list of the bonuses page fresh for as long as the page is shown. Without a type it holds both. */
export function useBonusRefresh(getShownType: () => BonusCampaignType | undefined) {
  const bonuses = useProfileBonusesStore()
  const siteConfig = useSiteConfigStore()
  const rememberVisit = useVisit()

  let polling = 0
  let endTimer = 0
  let endsFetchedAt = 0
  let refreshesUnderWay = 0
  let changesUnderWay = 0
  /** Of the last load. */
  const failure = shallowRef<unknown>()
  /** One that lasts must not open a dialog at every turn. */
  let isRefusalTold = false
  const isRetrying = shallowRef(false)
  useWhileShown(noop, () => {
    Timer.clearInterval(polling)
    Timer.clearTimeout(endTimer)
    endTimer = 0
  })

  async function refresh(type?: BonusCampaignType, silent = failure.value !== undefined): Promise<void> {
    refreshesUnderWay += 1
    try {
      // A casino that is down must not hide the sport bonuses as well.
      if (!type && failure.value) await bonuses.fetchBonuses(BonusCampaignType.SPORT, silent)
      await bonuses.fetchBonuses(type, silent)
      failure.value = undefined
      isRefusalTold = false
    } catch (error) {
      failure.value = error
      isRefusalTold ||= error instanceof GqlApiServiceError
      throw error
    } finally {
      refreshesUnderWay -= 1
    }
  }

  /** Silent: asked aloud, a lost refresh would wait for the customer, and all others for it. */
  async function fetchCurrentBonuses(): Promise<void> {
    if (changesUnderWay > 0) return
    const wasRefusalTold = isRefusalTold
    try {
      await refresh(getShownType(), true)
    } catch (error) {
      if (error instanceof GqlApiServiceError) error.silent = wasRefusalTold
      throw error
    }
  }

  function poll() {
    if (refreshesUnderWay === 0) void fetchCurrentBonuses()
  }

  /** A bonus on the page has ended. One request serves all that end together. */
  function refetchAfterEnd(): void {
    if (endTimer) return
    endTimer = Timer.setTimeout(
      () => {
        endTimer = 0
        endsFetchedAt = Date.now()
        void fetchCurrentBonuses()
      },
      Math.max(0, endsFetchedAt + restAfterEnd - Date.now()),
    )
  }

  /** Loads both lists, then polls what is shown. */
  async function start(): Promise<void> {
    const isSameVisit = rememberVisit()
    try {
      await refresh()
    } finally {
      if (isSameVisit() && siteConfig.bonusesPolling) polling = Timer.setInterval(poll, siteConfig.bonusesPolling)
    }
  }

  async function retry(): Promise<void> {
    isRetrying.value = true
    try {
      await refresh()
    } finally {
      isRetrying.value = false
    }
  }

  /** The server's list knows of a change only a moment later. Until then nothing else refreshes it. */
  async function refetchAfterChange(type: BonusCampaignType): Promise<void> {
    const isSameVisit = rememberVisit()
    changesUnderWay += 1
    try {
      const seconds = siteConfig.delayBeforeNewBonusesListRequest
      if (seconds) await sleep(1000 * seconds)
      // Asked for as well, the other kind would hold the change back while it cannot be had.
      if (isSameVisit()) await reloadQuietly(bonuses.fetchBonuses(type, true))
    } finally {
      changesUnderWay -= 1
    }
  }

  return {
    failure: shallowReadonly(failure),
    isRetrying: shallowReadonly(isRetrying),
    start,
    retry,
    refetchAfterEnd,
    refetchAfterChange,
  }
}
