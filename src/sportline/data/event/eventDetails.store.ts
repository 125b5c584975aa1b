import { sleep } from '@/core/async'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { usePageIdentifier } from '../links/pageIdentifier'
import { SportEventStatus } from '../records/enums'
import type { ParseSportlineSettings } from '../records/options'
import type { SportEventDetails, SportlinePageIdentifier } from '../records/types'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { share, sharedComputed } from '../tree/share'
import type { SportEventResponse } from '../wire/types'
import { findPreview, lockMarkets } from './preview'
import { SportEventDetailsBuilder } from './SportEventDetailsBuilder'

/** Null: none was asked for yet. False: the request failed. */
export type StreamUrl = string | null | false

export interface SportEventWidgetConfig {
  liveStreamEnabled: boolean
  sportradarLiveMatchTrackerEnabled: boolean
  betGeniusWidgetEnabled: boolean
  lsportsWidgetEnabled: boolean
  liveStreamWidgetFloatingEnabled: boolean
  sportRadarWidgetFloatingEnabled: boolean
  streamUrl: StreamUrl
}

/** Why the server does not vouch for what the page shows. */
export enum DetailsDoubt {
  /** The answer is old, as after a time in the background. */
  Outdated = 'outdated',
  /** No answer has come yet. */
  Failed = 'failed',
  /** The server has answered "MISSING", but not yet often enough to give the event up. */
  Missed = 'missed',
}

/** The event of the event page. All that it holds is of one event, and goes when the page turns to another. */
export const useSportlineEventDetailsStore = defineStore('sportline-event-details', () => {
  const settings = useSportlineSettingsStore()
  const page = usePageIdentifier()
  const pageEventId = computed(() => page.pageIdentifier.value.sportEventId || undefined)

  /** Outlasts the page identifier, which a hidden page empties. */
  const heldEventId = shallowRef<string>()
  /** False: the event was given up as missing. */
  const rawSportEventDetails = shallowRef<SportEventResponse | null | false>(null)
  const doubt = shallowRef<DetailsDoubt | null>(null)
  const streamUrl = shallowRef<StreamUrl>(null)

  function holdEvent(eventId: string | undefined): void {
    rawSportEventDetails.value = null
    doubt.value = null
    streamUrl.value = null
    heldEventId.value = eventId
  }

  function setPageIdentifier(identifier: SportlinePageIdentifier): void {
    const { sportEventId } = identifier
    if (sportEventId && sportEventId !== heldEventId.value) holdEvent(sportEventId)
    page.setPageIdentifier(identifier)
  }

  const isLoaded = computed(() => {
    const raw = rawSportEventDetails.value
    if (raw === null || !pageEventId.value) return false
    return pageEventId.value === (raw ? String(raw.id) : heldEventId.value)
  })

  const sportEventDetailsPreview = computed(() => (pageEventId.value ? findPreview(pageEventId.value) : null))

  /** Cached prices may be an hour old, so those of a preview are always locked. */
  function fromPreview(): SportEventDetails | null {
    if (!sportEventDetailsPreview.value) return null
    const { sportEvent, ...place } = sportEventDetailsPreview.value
    let { status } = sportEvent
    if (rawSportEventDetails.value === false) status = SportEventStatus.Closed
    else if (doubt.value === DetailsDoubt.Missed) status = SportEventStatus.Suspended
    return { ...sportEvent, ...place, status, markets: lockMarkets(sportEvent.markets) }
  }

  const prepared = new WeakMap<SportEventResponse, { parsedWith: ParseSportlineSettings; details: SportEventDetails }>()

  /**
   * Works out the details of an answer before it is shown. With 1,600 prices, building them, comparing them with the
   * shown ones and drawing them each need a task of their own, so that a tap finds room in between.
   */
  async function prepareDetails(answer: SportEventResponse): Promise<void> {
    await sleep(0)
    const parsedWith = settings.parseSportlineSettings
    const built = new SportEventDetailsBuilder(answer, parsedWith).build()
    await sleep(0)
    prepared.set(answer, { parsedWith, details: share(sportEventDetails.value, built) })
    await sleep(0)
  }

  function detailsOf(answer: SportEventResponse): SportEventDetails {
    const { parseSportlineSettings } = settings
    const ready = prepared.get(answer)
    if (ready?.parsedWith === parseSportlineSettings) return ready.details
    return new SportEventDetailsBuilder(answer, parseSportlineSettings).build()
  }

  const sportEventDetails = sharedComputed<SportEventDetails | null>(() => {
    if (!isLoaded.value || !rawSportEventDetails.value) return fromPreview()
    const details = detailsOf(rawSportEventDetails.value)
    return doubt.value ? { ...details, markets: lockMarkets(details.markets) } : details
  })

  const sportEventWidgetConfig = computed<SportEventWidgetConfig>(() => ({
    liveStreamEnabled: settings.isLiveStreamEnabled,
    sportradarLiveMatchTrackerEnabled: settings.isSportradarLiveMatchTrackerEnabled,
    betGeniusWidgetEnabled: settings.isBetGeniusWidgetEnabled,
    lsportsWidgetEnabled: settings.isLSportsWidgetEnabled,
    liveStreamWidgetFloatingEnabled: settings.isLiveStreamWidgetFloatingEnabled,
    sportRadarWidgetFloatingEnabled: settings.isSportRadarWidgetFloatingEnabled,
    streamUrl: streamUrl.value,
  }))

  return {
    pageIdentifier: page.pageIdentifier,
    pageEventId,
    heldEventId,
    rawSportEventDetails,
    doubt,
    isLoaded,
    sportEventDetailsPreview,
    sportEventDetails,
    sportEventWidgetConfig,
    setPageIdentifier,
    prepareDetails,
    clear: () => holdEvent(undefined),
    setRawSportEventDetails: (value: SportEventResponse | null | false) => void (rawSportEventDetails.value = value),
    setDoubt: (value: DetailsDoubt | null) => void (doubt.value = value),
    setStreamUrl: (value: StreamUrl) => void (streamUrl.value = value),
  }
})
