// The state of the module `sport-events-details`, with its getters and mutations.
import { BaseModuleGetters, BaseModuleMutations, BaseModuleState } from '@/core/app/stores/modules'
import type { RunnerOddsChange, RunnerStatusChange } from '../changes/applyChanges'
import { UpdateResponsesOnOddsChanges, UpdateResponsesOnStatusChanges, type ResponseHolder } from '../changes/holders'
import { useCustomerStreamEventsStore } from '../favourites/streamEvents.store'
import { EventDetailsSlideId, SportlineType, SportWidgetType } from '../records/enums'
import type { SportEventDetails } from '../records/types'
import { useSportlineSettingsStore } from '../settings/settings.store'
import { useSportlineEventStatisticStore } from '../statistics/eventStatistic.store'
import { sharedComputed } from '../tree/share'
import { SportEventsListBuilder } from '../tree/SportEventsListBuilder'
import type { SportElement } from '../tree/types'
import { useSportlineWidgetsStore } from '../widgets/widgets.store'
import type { SportEventResponse, SportEventsResponse } from '../wire/types'
import { DetailsDoubt, useSportlineEventDetailsStore, type SportEventWidgetConfig } from './eventDetails.store'

export class SportEventsDetailsState extends BaseModuleState {
  /** The page is shown. */
  backgroundUpdateEnabled = false
  isShowingLoadingIndicator = false
  /**
   * Kept as the server gave it; the `related` getter below builds the element to display from it.
   * Null means that there is nothing to show.
   */
  rawRelatedEventsResponse: SportEventsResponse | null = null
  /** One for all events: the slide chosen on one is tried first on the next. */
  defaultSwiperSlideId: string = EventDetailsSlideId.Info
  /**
   * Null stands for no choice. `setDefaultLayoutType` also turns undefined and an empty string
   * into null, so readers have one empty case to handle.
   */
  defaultLayoutType: string | null = null
}

/**
 * Most getters pass on what other stores hold, so the details, their settings and the statistics
 * have one owner each and are not copied into this module's state. Getters that build on others go
 * through `this.getters`.
 */
export class SportEventsDetailsGetters extends BaseModuleGetters<SportEventsDetailsState> {
  /**
   * Builds the whole list from the raw answer and keeps its first element. Without an answer, or
   * with one that yields an empty list, the result is null. It depends on the settings as well as
   * on the answer.
   */
  private readonly related = sharedComputed(() => {
    const answer = this.state.rawRelatedEventsResponse
    if (!answer) return null
    return new SportEventsListBuilder(answer, useSportlineSettingsStore().parseSportlineSettings).build()[0] ?? null
  })

  override get $interval(): number {
    return useSportlineSettingsStore().sportLineUpdateInterval
  }

  /**
   * True earlier than `isLoaded`: a preview put together from cached answers is enough to draw the
   * page before the event's own answer has come.
   */
  get isReadyForDisplayContent(): boolean {
    const { isLoaded, sportEventDetailsPreview } = useSportlineEventDetailsStore()
    return isLoaded || sportEventDetailsPreview !== null
  }

  get isLoaded(): boolean {
    return useSportlineEventDetailsStore().isLoaded
  }

  /** Nothing is held, because the event could not be loaded. */
  get hasLoadFailed(): boolean {
    return useSportlineEventDetailsStore().doubt === DetailsDoubt.Failed
  }

  get sportEventDetails(): SportEventDetails | null {
    return useSportlineEventDetailsStore().sportEventDetails
  }

  get sportEventWidgetConfig(): SportEventWidgetConfig {
    return useSportlineEventDetailsStore().sportEventWidgetConfig
  }

  get relatedSportListElement(): SportElement | null {
    return this.related.value
  }

  get hasMatchStatistic(): boolean {
    return useSportlineEventStatisticStore().hasMatchStatistic
  }

  get hasPostMatchStatistics(): boolean {
    return useSportlineEventStatisticStore().hasPostMatchStatistics
  }

  get eventsWithStreamAvailable(): readonly string[] {
    return useCustomerStreamEventsStore().customerMatchStreamEvents
  }

  /** Also after a failed request for the stream's URL: the slide then says so. */
  get isStreamAvailable(): boolean {
    const { sportEventDetails: details, sportEventWidgetConfig: config } = this.getters
    if (!config.liveStreamEnabled || !details) return false
    // The comparison with `false` is strict on purpose, because null must not count as a failed
    // request. With a `streamUrl` of null the slide depends on the customer's list containing this
    // event's id; with `false` it is there regardless of the list.
    return config.streamUrl === false || this.getters.eventsWithStreamAvailable.includes(details.id)
  }

  /**
   * An event carries a single `liveWidget` and each check asks for a different type of it, so at
   * most one can pass. Undefined means that no widget is to be shown, be it for want of one or
   * because it is switched off.
   */
  get liveWidgetType(): SportWidgetType | undefined {
    if (this.getters.isBetgeniusWidgetEnabled) return SportWidgetType.BET_GENIUS
    if (this.getters.isLSportsWidgetEnabled) return SportWidgetType.LSPORTS
    return this.getters.isSportradarLiveMatchTrackerEnabled ? SportWidgetType.SPORTRADAR : undefined
  }

  /**
   * Three things must agree: the event brings this widget, the page's configuration allows it, and
   * the provider's own configuration is active. A configuration that is not there counts as
   * inactive.
   */
  get isBetgeniusWidgetEnabled(): boolean {
    return (
      hasWidget(this.getters.sportEventDetails, SportWidgetType.BET_GENIUS) &&
      this.getters.sportEventWidgetConfig.betGeniusWidgetEnabled &&
      Boolean(useSportlineWidgetsStore().betgeniusConfigFinal?.active)
    )
  }

  /**
   * Needs the same three consents as the widget above, and in addition the sport's family has to
   * be among those the widget store has active. The early return also narrows `details`, which the
   * last condition reads.
   */
  get isLSportsWidgetEnabled(): boolean {
    const details = this.getters.sportEventDetails
    const widgets = useSportlineWidgetsStore()
    if (!details || !hasWidget(details, SportWidgetType.LSPORTS)) return false
    return (
      this.getters.sportEventWidgetConfig.lsportsWidgetEnabled &&
      Boolean(widgets.lsportsConfigFinal?.active) &&
      widgets.isActiveLSportWidgetSport(details.sport.representation.family).value
    )
  }

  /**
   * Unlike the two before it, this one asks for no provider configuration from the widgets store.
   */
  get isSportradarLiveMatchTrackerEnabled(): boolean {
    return (
      hasWidget(this.getters.sportEventDetails, SportWidgetType.SPORTRADAR) &&
      this.getters.sportEventWidgetConfig.sportradarLiveMatchTrackerEnabled
    )
  }

  get isMarketGroupsTabsEnabled(): boolean {
    return useSportlineSettingsStore().isMarketGroupsTabsEnabled
  }

  get isMarketTypesSelectionEnabled(): boolean {
    return useSportlineSettingsStore().isMarketTypesSelectionEnabled
  }

  get isEventChangeSubscriptionEnabled(): boolean {
    return useSportlineSettingsStore().isEventChangeSubscriptionEnabled
  }

  get datePattern(): string {
    return useSportlineSettingsStore().sportEventDetailsDatePattern
  }
}

/**
 * Gives false for missing details, for an event that is not live and for a live one without a
 * widget, so callers need no null check of their own.
 */
function hasWidget(details: SportEventDetails | null, type: SportWidgetType): boolean {
  return details?.type === SportlineType.Live && details.liveWidget?.type === type
}

/**
 * Lets the decorators below read and replace the raw answer without knowing the store. Both
 * members look the store up when they are called, since the holder itself is created as soon as
 * the module is imported, before a store need exist.
 */
const detailsHolder: ResponseHolder<SportEventResponse> = {
  getResponse: () => useSportlineEventDetailsStore().rawSportEventDetails,
  setResponse: (answer) => useSportlineEventDetailsStore().setRawSportEventDetails(answer),
}

export class SportEventsDetailsMutations extends BaseModuleMutations<SportEventsDetailsState> {
  setBackgroundUpdateEnabled(isEnabled: boolean): void {
    this.state.backgroundUpdateEnabled = isEnabled
  }

  setShowingLoadingIndicator(isShowing: boolean): void {
    this.state.isShowingLoadingIndicator = isShowing
  }

  setSwiperSlideId(id: string): void {
    this.state.defaultSwiperSlideId = id
  }

  setDefaultLayoutType(type: string | null | undefined): void {
    this.state.defaultLayoutType = type || null
  }

  /**
   * Replaces the related events as a whole, and null clears them. The holder list of the two
   * decorated mutations below does not include this answer, so their changes to single runners do
   * not reach it.
   */
  applyRelatedEventsChanges(answer: SportEventsResponse | null): void {
    this.state.rawRelatedEventsResponse = answer
  }

  /**
   * The body is empty because the decorator does the work: it takes the changes passed in and
   * applies them to the answer behind `detailsHolder`. A further answer that should follow such
   * changes has to be added to the list of holders, here and for the odds.
   */
  @UpdateResponsesOnStatusChanges([detailsHolder])
  applyEventsStatusChanges(_changes: readonly RunnerStatusChange[]): void {}

  @UpdateResponsesOnOddsChanges([detailsHolder])
  applyRunnersOddsChanges(_changes: readonly RunnerOddsChange[]): void {}
}
