/*
 * Checks class-style store modules by means of two samples that use each other. Accepting an offer
 * hides it and adds its sum to the purse, while the purse's `expected` getter reads the total of
 * the offers still shown. The tests change state through mutations and actions, then look at
 * getters, contexts and mappers. Root store, event bus and `ownInterval` are shared by the tests,
 * so they are reset after each one.
 */
import { resetEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick, reactive, ref, watch } from 'vue'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  type ContextOf,
  createStoreModule,
  getRootStore,
  Inject,
  resetRootStore,
  type RootStore,
  useStoreModule,
} from '.'

// How a feature writes a module. Its folder offers the context's type, the factory and the accessor.

interface Offer {
  id: number
  sum: number
}
const loadOffers = vi.fn(async (_options: { silent: boolean }): Promise<Offer[]> => [{ id: 7, sum: 120 }])
const ownInterval = ref(0)

class OffersState extends BaseModuleState {
  offers: readonly Offer[] = []
  hidden: readonly number[] = []
}

class OffersGetters extends BaseModuleGetters<OffersState> {
  /**
   * Counts the runs of `shown`, so that a test can tell a cached read from a new computation.
   */
  runs = 0

  get shown(): readonly Offer[] {
    this.runs++
    return this.state.offers.filter(({ id }) => !this.state.hidden.includes(id))
  }
  get total(): number {
    return this.getters.shown.reduce((total, { sum }) => total + sum, 0)
  }
  override get $interval(): number {
    // While `ownInterval` is 0, the base getter decides.
    return ownInterval.value || super.$interval
  }
}

class OffersMutations extends BaseModuleMutations<OffersState> {
  hide(id: number): void {
    this.state.hidden = [...this.state.hidden, id]
  }
}

class OffersActions extends BaseModuleActions<OffersState, OffersGetters, OffersMutations> {
  /**
   * The factory is a function declaration further down, so it is already usable when this
   * decorator runs; `purseModule` itself is not assigned yet.
   */
  @Inject(getPurseModule) readonly $purseModule!: PurseContext
  totals: number[] = []

  override $init(store: RootStore): void {
    super.$init(store)
    // Records each change of the total, not its first value, since the watcher is not immediate.
    watch(
      () => this.getters.total,
      (total) => this.totals.push(total),
    )
  }
  override async syncState(silent = false): Promise<void> {
    this.mutations.update({ offers: await loadOffers({ silent }) })
    await super.syncState(silent)
  }
  async accept(id: number): Promise<string> {
    // Searches only what is shown, so an offer that was accepted before is not found and its sum
    // is not added twice.
    const offer = this.getters.shown.find((offer) => offer.id === id)
    if (!offer) return 'gone'
    this.mutations.hide(id)
    return this.$purseModule.actions.add(offer.sum)
  }
}

const offersModule = createStoreModule(
  { state: OffersState, getters: OffersGetters, mutations: OffersMutations, actions: OffersActions },
  'offers',
)
type OffersContext = ContextOf<typeof offersModule>
function getOffersModule() {
  return offersModule
}
const useOffersModule = (): OffersContext => useStoreModule(getOffersModule)

// The second module uses the first one, which uses it.

class PurseState extends BaseModuleState {
  sum = 0
}
class PurseGetters extends BaseModuleGetters<PurseState> {
  /**
   * An injection on getters is read in their `$init`, so registering the purse brings in the
   * offers. The one in `OffersActions` waits for its first read, which keeps the two from
   * registering each other in a circle.
   */
  @Inject(getOffersModule) readonly offersModule!: OffersContext

  get expected(): number {
    return this.state.sum + this.offersModule.getters.total
  }
}
class PurseActions extends BaseModuleActions<PurseState, PurseGetters> {
  add(sum: number): string {
    this.mutations.update({ sum: this.state.sum + sum })
    return `now ${this.state.sum}`
  }
}
const purseModule = createStoreModule(
  { state: PurseState, getters: PurseGetters, mutations: BaseModuleMutations<PurseState>, actions: PurseActions },
  'purse',
)
type PurseContext = ContextOf<typeof purseModule>
function getPurseModule() {
  return purseModule
}

afterEach(() => {
  resetRootStore()
  resetEventsBus()
  ownInterval.value = 0
})

it('reads, changes and reloads its state, with another module that uses it too', async () => {
  const { getters, actions } = useOffersModule()
  const purse = useStoreModule(getPurseModule)
  await actions.syncState()
  expect(loadOffers).toHaveBeenLastCalledWith({ silent: false })
  // The purse holds 0 and the only offer is worth 120.
  expect(purse.getters.expected).toBe(120)

  expect(await actions.accept(7)).toBe('now 120')
  expect(await actions.accept(7)).toBe('gone')
  expect(getters.total).toBe(0)
  // Now the purse holds 120 and the offers 0: the sum has moved from one side to the other. The
  // second `accept` added nothing.
  expect(purse.getters.expected).toBe(120)
})

it('runs a getter again only after something that it read has changed', () => {
  const { getters, mutations } = useOffersModule()
  mutations.update({ offers: [{ id: 1, sum: 5 }] })
  expect(getters.total).toBe(5)
  const { runs } = getters
  // `shown` reads only `offers` and `hidden`, so this change must leave its cached result alone.
  mutations.update({ $loading: true })
  expect(getters.total).toBe(5)
  expect(getters.runs).toBe(runs)
  mutations.hide(1)
  expect(getters.total).toBe(0)
  expect(getters.runs).toBe(runs + 1)
})

// Goes up the order of precedence: 0 in the state gives 60,000, then 5,000 in the state counts,
// and at last the override's 10,000 wins over it.
it('takes its interval from the override, the state, or a minute', () => {
  const { getters, mutations, state } = useOffersModule()
  mutations.$setInterval(0)
  expect(getters.$interval).toBe(60_000)
  mutations.update({ $interval: 5_000 })
  expect(getters.$interval).toBe(5_000)
  ownInterval.value = 10_000
  expect(getters.$interval).toBe(10_000)
  expect(state).toMatchObject({ $id: '', $loading: false, $errors: [], offers: [] })
})

it('keeps the state that the page brought along', () => {
  // Stubbed before the first use of either module, because the state is taken over at that point.
  vi.stubGlobal('__INITIAL_STATE__', { offers: { offers: [{ id: 1, sum: 40 }], hidden: [] }, purse: null })
  const { getters, state } = useOffersModule()
  const purse = useStoreModule(getPurseModule)
  expect(getters.total).toBe(40)
  // The state brought along replaces the default one instead of being merged into it, so a field
  // that it lacks stays absent. The `null` for the purse leaves that module with its defaults.
  expect(state).not.toHaveProperty('$id')
  expect(purse.state.sum).toBe(0)
})

it('is registered once, under its name', () => {
  const context = useOffersModule()
  const root = getRootStore()
  // Registering a clone under a name already taken must not replace the context that others hold.
  offersModule.clone().register(root)
  expect(offersModule.clone().isRegistered(root)).toBe(true)
  expect(useOffersModule()).toBe(context)
  // Vue would hand out a proxy for an ordinary nested object; getting the same object back shows
  // that contexts are left unwrapped.
  expect(reactive({ context }).context).toBe(context)

  root.dispatch('offers/$updateInterval', 7_000)
  expect(context.state.$interval).toBe(7_000)
  expect(() => root.dispatch('offers/nothing')).toThrow('There is no action "offers/nothing"')
  expect(() => root.dispatch('slip/add')).toThrow('There is no action "slip/add"')
})

it('goes on watching after the component that used it first has gone', async () => {
  // The first use happens while a component renders. If the module's watcher belonged to that
  // component, unmounting would stop it and `totals` would stay empty.
  const page = mount(() => String(useOffersModule().getters.total))
  page.unmount()
  const { actions, mutations } = useOffersModule()
  mutations.update({ offers: [{ id: 1, sum: 5 }] })
  // Vue runs watcher callbacks later, in its flush, so the new total is recorded only after this.
  await nextTick()
  expect(actions.totals).toEqual([5])
})

it('gives each object the context of the injected module, for reading only', () => {
  class Page {
    @Inject(getPurseModule) readonly purseModule!: PurseContext
    @Inject() readonly nothing: unknown
  }
  const [page, other] = [new Page(), new Page()]
  // `Page` does not extend `Getters`, so creating instances registers nothing; the first read
  // does.
  expect(getRootStore().hasModule('purse')).toBe(false)
  expect(page.purseModule).toBe(page.purseModule)
  // Each page looks up its context by itself, but both get the one registered module, so the 2
  // added here shows through the other page.
  other.purseModule.actions.add(2)
  expect(page.purseModule.state.sum).toBe(2)
  expect(page.nothing).toBeUndefined()
  for (const owner of [page, useStoreModule(getPurseModule).getters]) {
    const name = owner === page ? 'purseModule' : 'offersModule'
    // `Object.assign` sets the property in the ordinary way and so reaches the throwing setter, on
    // a plain object as well as on getters.
    expect(() => Object.assign(owner, { [name]: null })).toThrow(`Injected property "${name}" is readonly`)
  }
})

it('lends its members to components one by one', () => {
  const mappers = offersModule.getMappers()
  expect(offersModule.getMappers()).toBe(mappers)
  // Members taken out of the mappers stay live: `total` and `hidden` follow the mutations made
  // below.
  const { hidden } = mappers.mapState(['hidden'])
  const { total } = mappers.mapGetters(['total'])
  const { hide, update } = mappers.mapMutations(['hide', 'update'])
  update({ offers: [{ id: 1, sum: 5 }] })
  expect(total.value).toBe(5)
  hide(1)
  expect(total.value).toBe(0)
  expect(hidden.value).toEqual([1])
})
