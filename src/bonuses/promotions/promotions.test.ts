/*
 * Checks the grouping as a plain function first, then the store against a test back end, and last
 * the timed reloads with fake timers. The store tests hold an answer back or refuse it, to fix the
 * order in which requests and answers cross. They look at what the store shows afterwards, and not
 * at its inner maps.
 */
import { PromotionActionButtonType, PromotionCategoryType } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useNavigationStore, type NavigationItem } from '@/core/app/stores/navigation'
import { useAuthStore } from '@/core/app/stores/session'
import { logger } from '@/core/logging'
import { describe, expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { groupPromotions } from './categories'
import { usePromotionsStore } from './promotions.store'

const { EXCHANGE, EXCHANGED, PARTICIPATE, PARTICIPATION_PROCESSING } = PromotionActionButtonType

describe('the groups of a category', () => {
  const items = (...ids: string[]) => ids.map((id) => ({ id }))
  const categories: NavigationItem[] = [
    { id: 'offers', children: items('b', 'unknown', 'a') },
    {
      id: 'races',
      children: [
        { id: 'sport', type: 'CATEGORY', children: items('c') },
        { id: 'games', type: 'CATEGORY', children: items('old') },
      ],
    },
    { id: 'customer' },
  ]
  // Keyed by action URL, as in the store. The record "b" has no category of its own and still
  // belongs to the offers, because the navigation lists it there.
  const held = new Map(
    [
      { actionUrl: 'a', categoryId: 'offers' },
      { actionUrl: 'b', categoryId: null },
      { actionUrl: 'c', categoryId: 'sport' },
      { actionUrl: 'old', categoryId: 'games', isArchived: true },
    ].map((record) => [record.actionUrl, record]),
  )
  // The order is the navigation's, b before a; "unknown" drops out because no such promotion is
  // held.
  const offers = { id: 'offers', value: ['b', 'a'], hasCategory: false }
  const sport = { id: 'sport', value: ['c'], parentId: 'races', hasCategory: true }
  const all = [offers, sport, { id: 'customer', value: [] }]

  // "races" holds no promotion itself and gives its sub-category. "games" has only an archived
  // one, so it forms no group and the view falls back to all of them.
  it.each([
    ['offers', [offers]],
    ['races', [sport]],
    ['sport', [sport]],
    ['games', all],
    ['', all],
  ])('"%s"', (activeId, groups) => {
    expect(groupPromotions(categories, held, activeId)).toMatchObject(groups)
  })
})

describe('against the back end', () => {
  const t = useBonusesInTests()

  it('keeps a list under the category that asked for it, also through a failure', async () => {
    await useNavigationStore().fetchPromotionsNavigationConfig()
    const store = usePromotionsStore()
    // Keeps the answer for the offers under way while another category is opened.
    const held = t.holdAnswer('getPromotions')
    const offers = store.getPromotionsByCategoryId('offers')
    await held.answered
    await store.getPromotionsByCategoryId('archive')
    // A request by type neither opens a category nor replaces a category's list.
    await store.getPromotionsByCategoryType(PromotionCategoryType.ALL)
    held.release()
    await offers
    // The late answer went to the offers, so the open archive still shows its own list.
    expect(store.listedPromotions).toEqual(['ice-winter'])

    // The offers have a list from before, which a failed reload must keep.
    t.refuse('getPromotions')
    await expect(store.getPromotionsByCategoryId('offers')).rejects.toThrow('No')
    expect(store.listedPromotions).toContain('first-step')
    t.refuse('getPromotions')
    // This category never had a list: the failure leaves an empty one, so the page counts as ready
    // instead of waiting on.
    await expect(store.getPromotionsByCategoryId('bonuses')).rejects.toThrow('No')
    expect(store).toMatchObject({ promotionIsReady: true, listedPromotions: [] })
  })

  it('lists the others when a promotion is malformed', async () => {
    // The first two have no action URL to be held under.
    const promotions = [null, { name: 'without an address' }, { actionUrl: 'a', categoryId: 'offers' }]
    t.answerOnce('getPromotions', 'queries.promotions.getPromotions', { promotions })
    const store = usePromotionsStore()
    await store.getPromotionsByCategoryId('offers')
    expect(store.listedPromotions).toEqual(['a'])
  })

  it('does not bring a pressed button back with details that were asked for before', async () => {
    await t.logIn('1000007')
    const store = usePromotionsStore()
    await store.loadPromotionDetails('series-freebet')
    const held = t.holdAnswer('getPromotionDetails')
    // Not awaited, so that the button can be pressed while these details are under way.
    const revisit = store.loadPromotionDetails('series-freebet')
    await held.answered
    await store.doButtonMutation({ actionUrl: 'series-freebet', buttonType: EXCHANGE })
    held.release()
    await revisit
    // The held details still carried the old button. The press raised the count of answers, so the
    // store dropped them and asked again.
    expect(store.promotion?.actionButton?.buttonType).toBe(EXCHANGED)
  })

  it('shows a guest nothing of the last customer’s own promotions', async () => {
    await t.logIn('1000007')
    await useNavigationStore().fetchPromotionsNavigationConfig()
    const store = usePromotionsStore()
    const shown = () => store.promotionsByCategory.flatMap(({ value }) => value)
    await store.getPromotionsByCategoryId('customer')
    expect(shown()).toContain('first-step')
    // The customer category stays the active one. Its group is left out for a guest, so nothing
    // remains to show.
    useAuthStore().setLoggedIn(false)
    expect(shown()).toEqual([])
  })
})

describe('while a participation is processed', () => {
  async function participate() {
    // Has to come before the store plans its first reload, or that would run on real time.
    vi.useFakeTimers()
    vi.spyOn(logger, 'info').mockReturnValue()
    // Each answer for "a" says that processing goes on, so only the limit on the delay can end the
    // series.
    const actionButton = { buttonType: PARTICIPATION_PROCESSING }
    const details = vi.fn(({ actionUrl }: { actionUrl: string }) => ({
      promotion: { actionUrl, actionButton: actionUrl === 'a' ? actionButton : null },
      isCustomerParticipating: true,
    }))
    stubOperations({
      getPromotionDetails: (options) => details(options as { actionUrl: string }),
      doButtonMutation: () => ({ actionButton }),
      getPromotions: () => ({ promotions: [] }),
      // Other stores refresh themselves as the minutes pass.
      getSiteConfigSettings: () => new Promise(() => {}),
      // A request that never settles does not hold up the series, because a reload does not wait
      // for the customer's lists.
      getNavigationConfig: () => new Promise(() => {}),
    })
    useAuthStore().setLoggedIn(true)
    const store = usePromotionsStore()
    // The promotion must be held before its button is pressed, or the answer would be ignored.
    await store.loadPromotionDetails('a')
    await store.doButtonMutation({ actionUrl: 'a', buttonType: PARTICIPATE })
    // Forgets the opening load, so that the tests count the reloads alone.
    details.mockClear()
    return { store, details }
  }

  it('loads the promotion four times at growing distances, and does not open it', async () => {
    const { store, details } = await participate()
    store.setOpenedActiveUrl('b')
    // The index is the number of loads so far: one millisecond before the second delay has passed
    // there has been 1. Each delay starts when the load before it has finished.
    for (const [count, delay] of [3000, 6000, 12_000, 24_000].entries()) {
      await vi.advanceTimersByTimeAsync(delay - 1)
      expect(details).toHaveBeenCalledTimes(count)
      await vi.advanceTimersByTimeAsync(1)
    }
    // A fifth load would come after 48 seconds, but that delay is over the limit of 30.
    await vi.advanceTimersByTimeAsync(100_000)
    expect(details).toHaveBeenCalledTimes(4)
    expect(store.openedActionUrl).toBe('b')
  })

  it('ends with the session, and with it all that was the customer’s', async () => {
    const { store, details } = await participate()
    useAuthStore().setLoggedIn(false)
    // Long enough for the loads that would have come after 3 and 9 seconds.
    await vi.advanceTimersByTimeAsync(10_000)
    expect(details).not.toHaveBeenCalled()
    // The record itself outlives the session, with the customer's fields set to null; the
    // participation table is emptied, hence undefined and not false.
    expect(store.promotion?.actionButton).toBeNull()
    expect(store.isCustomerParticipating).toBeUndefined()
  })
})
