/*
 * Covers the parts around the filters of a line page: the strip of items, the fade from one
 * filter's list to the next, and the favourites tab. The fade is tested twice, first as bare hooks
 * called in a chosen order, then through real transitions with a tapping customer. Components are
 * mounted on a page whose `isShown` hides and shows them again, which is how leaving and returning
 * are played.
 */
import { nextFrame } from '@/core/utils/dom'
import { sportElementOf } from '@/sportline/data/testing/records'
import { eventResponse, leagueResponse, regionResponse } from '@/sportline/data/testing/responses'
import { Tag } from '@/ui-kit/enums'
import { h, nextTick, provide, shallowReactive, shallowRef, Transition, vShow, withDirectives } from 'vue'
import { flushPromises } from '@vue/test-utils'
import { describe, expect, it, vi } from 'vitest'
import { mountOnPage } from '../testing/mountOnPage'
import BaseSportEventsListFilter from './BaseSportEventsListFilter.vue'
import FilterTransition from './FilterTransition.vue'
import SportEventsFavoritesTab from './SportEventsFavoritesTab.vue'
import { useFilterFade } from './useFilterFade'

describe('the filter strip', () => {
  it('leaves navigation to the item, and centres the active one after a change and on return', async () => {
    const active = shallowRef('AllEvents')
    const item = (key: string) => ({
      key,
      name: key,
      isActive: key === active.value,
      icon: { is: Tag.SPAN, text: '5' },
      to: `/live/${key}`,
      // Changing `active` rerenders the strip with another active item; the route is left alone,
      // as the path check below confirms.
      onClick: () => (active.value = key),
    })
    const { page, router, texts, isShown } = mountOnPage(() =>
      h(BaseSportEventsListFilter, { items: ['AllEvents', 'soccer'].map(item) }),
    )
    await flushPromises()
    const slideToSlide = vi.fn()
    // The strip calls the swiper's exposed method, so the spy has to be in place before the click.
    page.getComponent({ name: 'VSwiperCss' }).vm.$.exposed.slideToSlide = slideToSlide
    expect(texts('[data-test-el="custom-filter"]')).toEqual(['5AllEvents'])

    await page.get('[data-test-el="sport-filter"]').trigger('click')
    await flushPromises()
    expect(texts('.sport-event-list-filter__item--active')).toEqual(['5soccer'])
    expect(router.currentRoute.value.path).toBe('/')
    // Centring is done in a later frame, so flushing promises alone would check too early.
    await nextFrame()
    expect(slideToSlide).toHaveBeenLastCalledWith(1, { isCentered: true, smooth: true })

    // Hiding and showing again must centre the same item, but as a jump: `smooth` is false because
    // the customer changed nothing.
    for (const shown of [false, true]) {
      isShown.value = shown
      await flushPromises()
    }
    await nextFrame()
    expect(slideToSlide).toHaveBeenLastCalledWith(1, { isCentered: true, smooth: false })
  })
})

describe('the fade between filters', () => {
  type Step = 'beforeLeave' | 'beforeEnter' | 'afterLeave' | 'afterEnter'
  const whole: Step[] = ['beforeLeave', 'beforeEnter', 'afterLeave', 'afterEnter']

  // `ids` lists what the list is told to show, in order; the closing null hands it back to the
  // selected filter. By the history the fade was never enabled, so the old filter is not held and
  // the first id is the new one.
  it.each<{
    change: string
    steps: Step[]
    ids: (string | null)[]
    enabled?: boolean
    disabled?: boolean
    wait?: number
  }>([
    { change: 'by a tap', steps: whole, ids: ['old', 'new', null] },
    { change: 'by the history', steps: whole, enabled: false, ids: ['new', null] },
    { change: 'with fades switched off', steps: whole, disabled: true, ids: [] },
    { change: 'to a filter without an item', steps: ['beforeLeave', 'afterLeave'], ids: ['old', null] },
    {
      change: 'with a short fade-in',
      steps: ['beforeEnter', 'beforeLeave', 'afterEnter', 'afterLeave'],
      ids: ['old', null],
    },
    { change: 'whose markers never end', steps: ['beforeLeave', 'beforeEnter'], wait: 750, ids: ['old', null] },
  ])('$change shows $ids and ends', ({ steps, ids, enabled = true, disabled = false, wait = 0 }) => {
    vi.useFakeTimers()
    const shown: (string | null)[] = []
    let fade!: ReturnType<typeof useFilterFade>
    mountOnPage(() => null, {
      // The composable registers lifecycle hooks, so it has to be called inside a component's
      // setup.
      setUp: () =>
        void (fade = useFilterFade({ disabled, fadeInDuration: 250, fadeOutDuration: 200 }, (id) => shown.push(id))),
    })
    if (enabled) fade.operations.enable()
    for (const step of steps) fade.hooks[step](step === 'beforeLeave' ? 'old' : 'new')
    // The deadline is 200 + 250 + 300 = 750 ms, just what the case without end markers waits; the
    // other cases end by their steps alone.
    vi.advanceTimersByTime(wait)

    expect(shown).toEqual(ids)
    expect(fade.operations.isActive()).toBe(false)
    expect(fade.isFadeOut.value).toBe(false)
  })

  it('keeps list and marked item together when the customer taps every 100 ms', async () => {
    vi.useFakeTimers()
    const filters = ['all', 'soccer', 'tennis']
    const selected = shallowRef('all')
    const fading = shallowRef<string | null>(null)
    const transition = shallowRef<InstanceType<typeof FilterTransition>>()
    type Slots = Required<InstanceType<typeof FilterTransition>['$slots']>
    const slots: Pick<Slots, 'filter' | 'content'> = {
      // One transition per filter stands in for the strip's markers: on a change the old one
      // leaves and the new one enters, which calls the hooks. The explicit duration makes them end
      // by a timeout that fake timers can move.
      filter: ({ duration, beforeLeave, beforeEnter, afterLeave, afterEnter }) =>
        filters.map((id) =>
          h(
            Transition,
            {
              duration,
              onBeforeLeave: () => beforeLeave(id),
              onBeforeEnter: () => beforeEnter(id),
              onAfterLeave: afterLeave,
              onAfterEnter: afterEnter,
            },
            () => (selected.value === id ? h('i') : null),
          ),
        ),
      // During a fade the list follows the id it was given, and otherwise the selection, as a page
      // does.
      content: ({ isFadeOut }) => [withDirectives(h('p', fading.value ?? selected.value), [[vShow, !isFadeOut]])],
    }
    const { page } = mountOnPage(() =>
      h(FilterTransition, { ref: transition, 'onChange-id': (id: string | null) => (fading.value = id) }, slots),
    )

    let changes = 0
    for (let tap = 0; tap < 30; tap += 1) {
      // A tap during a fade is dropped, as in the strip. A second change in mid-fade would mix the
      // markers of three filters.
      if (!transition.value!.isActive()) {
        transition.value!.enable()
        selected.value = filters[(changes += 1) % filters.length]!
      }
      await vi.advanceTimersByTimeAsync(100)
    }
    // Gives the last fade time to end, so that the list is back under the selection when it is
    // compared.
    await vi.advanceTimersByTimeAsync(600)

    // The 30 taps span 3000 ms. Too few changes would mean that a fade got stuck, too many that
    // taps were let through during one.
    expect(changes).toBeGreaterThan(5)
    expect(changes).toBeLessThan(15)
    expect(page.get('p').text()).toBe(selected.value)
    expect(page.get('p').isVisible()).toBe(true)
  })
})

describe('the favourites tab', () => {
  const chip = '[data-test-el="favorite-regions-filter"]'
  // The position serves as id and goes into the name, so `RU 0` and `RU 2` are two regions of one
  // family.
  const favoritesIn = (...families: string[]) => [
    sportElementOf(
      families.map((family, id) =>
        eventResponse({
          id,
          league: leagueResponse({ id, region: regionResponse({ id, family, name: `${family} ${id}` }) }),
        }),
      ),
    ),
  ]

  function drawTab(own: Partial<InstanceType<typeof SportEventsFavoritesTab>['$props']> = {}) {
    // Reactive, and spread anew in the render function, so a test can change a property after
    // mounting.
    const props = shallowReactive({
      isActive: true,
      isFavoritesLoaded: true,
      hasFavoritesOptimistic: true,
      favoriteEventsList: [],
      favoriteEventsFullList: [],
      defaultExpandSportKey: 'sport',
      defaultExpandLeagueKey: 'league',
      ...own,
    })
    const drawn = mountOnPage(() => h(SportEventsFavoritesTab, { ...props }), {
      setUp() {
        provide('canFavoriteEvent', () => false)
        provide('useFavoriteLeague', () => ({ isFavorite: shallowRef(true), isOnlyPending: shallowRef(false) }))
      },
    })
    return { ...drawn, props, tab: drawn.page.getComponent(SportEventsFavoritesTab) }
  }

  it.each([
    { state: 'loading', own: { isFavoritesLoaded: false }, shown: ['.loader-masked'] },
    { state: 'never loaded', own: { isFavoritesLoaded: false, hasFailed: true }, shown: ['.load-failure'] },
    { state: 'empty', own: {}, shown: ['.sport-no-results'] },
    {
      state: 'emptied by a filter',
      own: { isSomeFilterSelected: true },
      shown: ['.sport-no-results', '.jumbotron__content'],
    },
    { state: 'empty and closed', own: { isActive: false }, shown: [] },
    { state: 'filled', own: { favoriteEventsList: favoritesIn('RU') }, shown: ['.sport-event-list-item'] },
  ])('$state', ({ own, shown }) => {
    const { page } = drawTab(own)
    const parts = [
      '.load-failure',
      '.loader-masked',
      '.sport-no-results',
      '.jumbotron__content',
      '.sport-event-list-item',
    ]
    // The filter keeps the order of `parts`, so `shown` must list its selectors in that order too.
    expect(parts.filter((part) => page.find(part).exists())).toEqual(shown)
  })

  it('offers regions from two families on', async () => {
    const { page, props, tab, texts } = drawTab({ favoriteEventsFullList: favoritesIn('RU', 'RU') })
    expect(texts(chip)).toEqual([])
    props.favoriteEventsFullList = favoritesIn('RU', 'ES', 'RU')
    await nextTick()
    // The second RU region adds no chip, and the family takes its title from the first one met,
    // `RU 0`.
    expect(texts(chip)).toEqual(['JSP_SPORT_NAV_DEFAULT_REGION', 'RU 0', 'ES 1'])
    expect(texts(`${chip}[data-test-attr-active="true"]`)).toEqual(['JSP_SPORT_NAV_DEFAULT_REGION'])

    for (const button of page.findAll(chip)) await button.trigger('click')
    expect(tab.emitted('select-region-family')).toEqual([[null], ['RU'], ['ES']])
  })

  it('asks to be left when the last favourite goes, not when it is opened empty', async () => {
    const { props, tab } = drawTab({ hasFavoritesOptimistic: false })
    props.hasFavoritesOptimistic = true
    await nextTick()
    // Neither opening the tab empty nor gaining a favourite may send the customer away; only the
    // step from some to none does.
    expect(tab.emitted('redirect-from-tab')).toBeUndefined()
    props.hasFavoritesOptimistic = false
    await nextTick()
    expect(tab.emitted('redirect-from-tab')).toHaveLength(1)
  })

  it('has the favourites refreshed only while it is on screen', async () => {
    const update = vi.fn()
    const { page, isShown } = drawTab({ 'onBackground-update': update })
    expect(update).toHaveBeenLastCalledWith(true)
    for (const shown of [false, true]) {
      isShown.value = shown
      await nextTick()
      expect(update).toHaveBeenLastCalledWith(shown)
    }
    // The loop ends with the page shown, so the last false can only come from unmounting.
    page.unmount()
    expect(update).toHaveBeenLastCalledWith(false)
  })
})
