// The slip's store with the application's own client and a local back end. Time stands still unless a test moves it.
import type { BatchMakeBetRequest, BatchSlipInfoRequest, BetLine, SlipConfig } from '@/api'
import { getApiClient } from '@/api/client'
import type { SentItem } from '@/api/client/testing/fakeServer'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { AppBusEvent, useEventsBus, type BusEvent, type SlipWarning } from '@/core/bus'
import { logger } from '@/core/logging'
import { useUserStore } from '@/customer/session'
import { useIdentificationStateStore } from '@/identification'
import { getActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { betlineOf, type Line, type Offer } from '../../../backend/line/line.ts'
import type { SlipListItem } from '../records'
import { useSlipSelectedEntriesStore } from '../selectedEntries.store'
import { useSlipStore } from '../slip.store'

interface Inputs {
  getBatchSlipInfo: BatchSlipInfoRequest
  makeBatchSlip: BatchMakeBetRequest
  getPendingBets: { count: number; from: number }
  saveBetSlipConfiguration: unknown
  getUserData: unknown
}

interface PriceKind {
  betline?: BetLine
  /** The runner's place in its market. */
  outcome?: number
}

const nameOf = ({ query }: SentItem) => /\w+ (\w+)/.exec(query)?.[1] ?? ''

/** Pricing an event takes its time, so no more of them are priced than needed. */
function findOpenOffer(line: Line, betline: BetLine, place: number): Offer | undefined {
  let passed = 0
  for (const event of line.events.filter((listed) => betlineOf(listed) === betline)) {
    const offer = line.offer(event.mainMarkets[0]?.runners[0]?.id ?? 0)
    if (offer?.status === 'open' && passed++ === place) return offer
  }
  return undefined
}

export function listen<Payload>(event: BusEvent<Payload>): Payload[] {
  const heard: Payload[] = []
  useEventsBus().on(event, (payload) => void heard.push(payload))
  return heard
}

/** Call it once in a test file, outside the tests. */
export function useSlipInTests() {
  vi.setConfig({ testTimeout: 30_000 })
  // Before the back end is made, which takes its clock from here.
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  })
  const current = useBackendInTests()
  const underWay = new Set<Promise<unknown>>()
  let sent: SentItem[] = []

  beforeEach(async () => {
    const send = fetch
    vi.stubGlobal('fetch', async (address: string, init: { body: string }) => {
      const items = address.endsWith('/api-1') ? (JSON.parse(init.body) as SentItem[]) : []
      sent.push(...items)
      const answer = send(address, init)
      const end: Promise<unknown> = Promise.allSettled([answer]).then(() => underWay.delete(end))
      underWay.add(end)
      await end
      return answer
    })
    for (const level of ['info', 'error'] as const) vi.spyOn(logger, level).mockReturnValue()
    test.backend.line.freeze()
    test.warnings = listen(AppBusEvent.SHOW_SLIP_MODAL_WARNING)
    await test.finish(useSiteConfigStore().updateSiteConfigSettings())
    useUserStore()
    useSlipStore()
    await test.settle()
    sent = []
  })

  afterEach(async () => {
    useSlipStore().$dispose()
    await test.pass(200)
    vi.useRealTimers()
  })

  const test = {
    warnings: [] as SlipWarning[],

    get slip() {
      return useSlipStore()
    },
    get selection() {
      return useSlipSelectedEntriesStore().selectedEntriesIds
    },
    get backend() {
      return current.server.backend
    },
    get savedSlip(): unknown {
      return JSON.parse(localStorage.getItem('duv2_slip') ?? 'null')
    },

    /** Until nothing is asked any more, without letting time pass. */
    async settle() {
      let before: number
      do {
        before = sent.length
        await getApiClient().flush()
        await Promise.all(underWay)
        await vi.advanceTimersByTimeAsync(0)
        await getApiClient().flush()
      } while (sent.length !== before || underWay.size > 0)
    },

    async finish<Result>(work: Promise<Result>): Promise<Result> {
      const [result] = await Promise.all([work, test.settle()])
      return result
    },

    async pass(milliseconds: number) {
      await test.settle()
      for (let left = milliseconds; left > 0; left -= 500) {
        await vi.advanceTimersByTimeAsync(Math.min(left, 500))
        await test.settle()
      }
    },

    /** The inputs of an operation since this was last asked. */
    takeSent<Name extends keyof Inputs>(operation: Name): Inputs[Name][] {
      const items = sent.filter((item) => nameOf(item) === operation)
      sent = sent.filter((item) => !items.includes(item))
      return items.map(({ variables }) => variables.options as Inputs[Name])
    },

    /** The server does the next such operation, but its answer arrives only when the result is called. */
    holdAnswer(operation: keyof Inputs) {
      const { release } = current.server.holdAnswer(operation)
      return async () => {
        release()
        await test.settle()
      }
    },

    /** More often than the client repeats a request by itself. */
    breakNext(operation: keyof Inputs, kind: 'lost' | 'offline') {
      test.backend.mishaps.add({ kind, operation, times: 4 })
    },

    answerNext(operation: string, answer: unknown) {
      test.backend.mishaps.add({ kind: 'answer', operation, answer, times: 1 })
    },

    /** Starts the application anew on a site with these settings. */
    configure(slip: Partial<SlipConfig>, sportLine: { deleteClosedEventTimeout?: number } = {}) {
      const siteConfig = useSiteConfigStore()
      Object.assign(siteConfig.slipBlock ?? {}, slip)
      Object.assign(siteConfig.sportLineBlock ?? {}, sportLine)
      test.restart()
    },

    /** The application starts anew: only the session and the device's storage are left. */
    restart() {
      for (const store of [useSlipStore(), useSlipSelectedEntriesStore()]) {
        store.$dispose()
        delete getActivePinia()?.state.value[store.$id]
      }
      useSlipStore()
    },

    async logIn(username = '1000001') {
      await test.finish(useUserStore().auth({ username, password: 'Pass-1234' }))
      await test.finish(useIdentificationStateStore().initState())
      const customer = test.backend.world.customers.find(username)
      if (!customer) throw new Error(`No customer ${username}`)
      const { bets } = test.backend.world
      const earlier = bets.of(customer).length
      sent = []
      /** Those placed since the login, the oldest first. */
      const placedBets = () => bets.of(customer).reverse().slice(earlier)
      return { customer, placedBets }
    },

    /** A price of the line's event with this place, held at these odds. */
    price(place: number, odds = 2, { betline = 'PREMATCH', outcome = 0 }: PriceKind = {}): SlipListItem {
      const { line } = test.backend
      const offer = findOpenOffer(line, betline, place)
      const runner = offer?.market.runners[outcome]?.id
      if (!offer || !runner) throw new Error('The line has no such price')
      line.setPrice(runner, odds)
      const key = { event: offer.event.id, market: offer.market.id, runner }
      const names = { competitors: ['Host', 'Guest'] as const, oddsType: 'Winner', betChoice: '1' }
      return { ...key, ...names, odds, betline, zeroMargin: false, ts: Date.now() }
    },

    /** One after the other, each with its answer, and the panel's animation ends. */
    async tap(...items: SlipListItem[]) {
      for (const item of items) {
        test.slip.handleRunnerClick(item)
        test.endAnimation()
        await test.settle()
      }
    },

    endAnimation() {
      if (test.slip.isLeaveEnterAnimationPlaying) test.slip.handleDisplayAnimationEnd(!test.slip.isHidden)
    },

    async place(stake?: number) {
      if (stake !== undefined) test.slip.summaryInputChange(String(stake))
      await test.finish(test.slip.handleMainButtonClick())
    },
  }
  return test
}
