import { injectAction } from '@/core/utils/dom'
import { computed, type Ref } from 'vue'
import type { SportlineType } from '../records/enums'
import type { SportEvent } from '../records/types'
import type { SportEventElement } from '../tree/types'

/** The keys under which a page hands what it knows of the customer's favourites down to its rows and headlines. */
export enum FavoriteSportEventInjectionKey {
  IsFavoriteEvent = 'isFavoriteEvent',
  CanFavoriteEvent = 'canFavoriteEvent',
  ChangeFavoriteState = 'changeFavoriteState',
  UseFavoriteLeague = 'useFavoriteLeague',
  IsStreamAvailable = 'isStreamAvailable',
}

export type IsFavoriteEvent = (event: { id: string }) => boolean
export type CanFavoriteEvent = (event: { type?: SportlineType | undefined }) => boolean
export type ChangeFavoriteState = (change: { id: string; state: boolean }) => Promise<void>
/** Whether the customer may watch the event's stream. */
export type IsStreamAvailable = (event: { id: string }) => boolean

/** Called in the set-up of a league's star. */
export type UseFavoriteLeague = (league: { sportId: Readonly<Ref<string>>; leagueId: Readonly<Ref<string>> }) => {
  isFavorite: Readonly<Ref<boolean>>
  /** The customer is a guest, whose choice waits for the login. */
  isOnlyPending: Readonly<Ref<boolean>>
  toggleLeagueFavoriteState: () => Promise<void>
}

/** The star of one event. The page's operations are called only when a value is read, so a row without a star needs none. */
export function useFavoriteSportEvent({
  sportEvent,
  sportEventElement,
}: {
  sportEvent?: Readonly<Ref<SportEvent | null | undefined>>
  sportEventElement?: Readonly<Ref<SportEventElement | null | undefined>>
}) {
  const isFavoriteEvent = injectAction<IsFavoriteEvent>(FavoriteSportEventInjectionKey.IsFavoriteEvent)
  const canFavoriteEvent = injectAction<CanFavoriteEvent>(FavoriteSportEventInjectionKey.CanFavoriteEvent)
  const changeFavoriteState = injectAction<ChangeFavoriteState>(FavoriteSportEventInjectionKey.ChangeFavoriteState)

  const event = computed(() => sportEvent?.value ?? sportEventElement?.value?.sportEvent)
  const isFavorite = computed(() => (event.value ? isFavoriteEvent({ id: event.value.id }) : false))
  const canFavorite = computed(() => canFavoriteEvent({ type: event.value?.type }))

  function emitChangeFavoriteState(): void {
    // A failure is left to the global error handler, which tells the customer.
    if (event.value) void changeFavoriteState({ id: event.value.id, state: !isFavorite.value })
  }

  return { isFavorite, canFavorite, emitChangeFavoriteState }
}
