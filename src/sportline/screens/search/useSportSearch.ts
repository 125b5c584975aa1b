/*
 * Decides when the search store is asked and what analytics is told, during the life of one
 * component. Typed text waits for a pause, while a tag or an emptied field acts at once. Each of
 * these first cancels the waiting search, so at most one is ever waiting.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { Timer } from '@/core/async'
import { resolveSportEventDetailsPageLink } from '@/sportline/data'
import { onBeforeUnmount } from 'vue'
import type { SearchSportEvent } from './findEvents'
import { SearchType, useSearchModule } from './search.module'

/** A pause of this length in typing starts the search. */
const typingPause = 500

/** One visit to the search: when a query is sent, and what analytics hears of it. */
export function useSportSearch() {
  const { mutations, actions } = useSearchModule()
  const router = useAppRouter()
  let waitingSearch = 0
  let isTouched = false
  let hasOpenedEvent = false

  const cancelWaitingSearch = () => Timer.clearTimeout(waitingSearch)

  function searchTyped(text: string): void {
    isTouched = true
    mutations.setSearchType(SearchType.MANUAL)
    cancelWaitingSearch()
    // An empty field does not wait, so old results vanish at once.
    if (text) waitingSearch = Timer.setTimeout(() => void actions.onSearchInput(text), typingPause)
    else void actions.onSearchInput('')
  }

  function searchPopular(tag: string): void {
    cancelWaitingSearch()
    void actions.onSearchInput(tag)
    mutations.setSearchType(SearchType.POPULAR)
  }

  function clear(): void {
    // Must come before the emptying, because the report reads the text and the results from the
    // store.
    actions.yandexMetrikaSearchEvents(false)
    searchTyped('')
  }

  function openEvent({ navigationParameters }: SearchSportEvent): void {
    hasOpenedEvent = true
    actions.yandexMetrikaSearchEvents(true)
    void router.push(resolveSportEventDetailsPageLink(navigationParameters))
  }

  onBeforeUnmount(() => {
    cancelWaitingSearch()
    // The opening has been reported already, and the text and results stay in the store.
    if (hasOpenedEvent) return
    if (isTouched) actions.yandexMetrikaSearchEvents(false)
    actions.clearSearch()
  })

  return { searchTyped, searchPopular, clear, openEvent }
}
