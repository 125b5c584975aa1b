/*
 * Assembles what the store's duties share: the mutable slip state, the values computed from it and
 * the store of selected entries. The getters are built in layers, conditions first, then runners,
 * money and screen, and a layer receives the refs of those before it, so their order matters.
 */
import { proxyRefs, type ShallowUnwrapRef } from 'vue'
import { useSlipSelectedEntriesStore } from '../selectedEntries.store'
import { useConditions } from './conditions'
import { useMoneyGetters } from './moneyGetters'
import { useRunnerGetters } from './runnerGetters'
import { useScreenGetters } from './screenGetters'
import { createSlipState, type SlipState } from './state'

function useGetters(state: SlipState) {
  const conditions = useConditions(state)
  const runners = useRunnerGetters(state, conditions)
  const money = useMoneyGetters(state, conditions, runners)
  return { ...conditions, ...runners, ...money, ...useScreenGetters(state, conditions, runners, money) }
}

/** What every duty of the store works with. */
export interface SlipContext {
  state: SlipState
  getters: Readonly<ShallowUnwrapRef<ReturnType<typeof useGetters>>>
  selected: ReturnType<typeof useSlipSelectedEntriesStore>
}

export function createSlipContext() {
  const state = createSlipState()
  const getterRefs = useGetters(state)
  // `proxyRefs` unwraps on access, so reading `getters.x` gives the current value; destructuring
  // it would keep a snapshot.
  const context: SlipContext = { state, getters: proxyRefs(getterRefs), selected: useSlipSelectedEntriesStore() }
  return { context, getterRefs }
}
