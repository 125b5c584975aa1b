/*
 * Mounts the list of placed bets and plays the part of its owner: the tests set the props that
 * loading would change and read the events the list emits in return. No event leads to a load
 * here, so isLoadingMore and the list are moved by hand. The paging tests replace the browser's
 * IntersectionObserver, once with one that sees everything and once with nothing.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { logger } from '@/core/logging'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { placedBet } from '../testing/rows'
import BetSlipMyBets from './BetSlipMyBets.vue'

const firstPage = { list: [placedBet(1)], placedBetsCount: 3, isLoaded: true }

// The void matters, because vitest would call a function returned from this hook as a cleanup.
beforeEach(() => void stubOperations({}))

/** Whatever is observed is in view, and like the browser's own the observer says so once. */
class SeeingObserver {
  constructor(private report: (entries: object[]) => void) {}
  /**
   * Reports during the call itself and never again, so a list that wants to hear of its end a
   * second time has to observe it anew.
   */
  observe = () => this.report([{ isIntersecting: true }])
  disconnect() {}
}

it('asks for pages for as long as the end of the list is in view, but not again after a failed one', async () => {
  vi.stubGlobal('IntersectionObserver', SeeingObserver)
  const tab = mount(BetSlipMyBets)
  await tab.setProps(firstPage)
  // The first page has asked for the second. That load brings a bet and leads to another request;
  // the next one ends with the same list, as a failed load does, and must not lead to a third.
  await tab.setProps({ isLoadingMore: true })
  await tab.setProps({ isLoadingMore: false, list: [placedBet(1), placedBet(2)] })
  await tab.setProps({ isLoadingMore: true })
  await tab.setProps({ isLoadingMore: false })
  expect(tab.emitted('load-more')).toHaveLength(2)
})

it('offers a button for the next page where the end cannot be observed', async () => {
  const logged = vi.spyOn(logger, 'error').mockImplementation(() => {})
  vi.stubGlobal('IntersectionObserver', undefined)
  const tab = mount(BetSlipMyBets, { props: firstPage })
  await flushPromises()
  await tab.get('.button--full-width').trigger('click')
  expect(tab.emitted('load-more')).toHaveLength(1)
  expect(logged).toHaveBeenCalledOnce()
})

it('offers another try in place of a list that could not be loaded', async () => {
  const tab = mount(BetSlipMyBets, { props: { failure: new Error('No') } })
  await tab.get('button').trigger('click')
  expect(tab.emitted('retry')).toHaveLength(1)
  await tab.setProps({ failure: undefined })
  expect(tab.find('button').exists()).toBe(false)
})

it("does not open a bet's details from its cash-out button", async () => {
  const tab = mount(BetSlipMyBets, { props: firstPage })
  // The click bubbles from the button to the card around it, which would otherwise report an
  // item-click as well.
  await tab.get('.bet-slip-event-card button').trigger('click')
  expect(tab.emitted('cash-out')).toEqual([[{ betId: 1, betType: 'SINGLE' }]])
  expect(tab.emitted('item-click')).toBeUndefined()
  await tab.get('.bet-slip-event-card').trigger('click')
  expect(tab.emitted('item-click')).toEqual([[1]])
})
