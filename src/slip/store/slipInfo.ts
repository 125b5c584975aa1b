import type { SlipEntry } from '@/api'
import { ApiRequestAbortedError } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { isEqual } from 'lodash-es'
import { getBatchedSlipData } from '../api'
import type { BatchedSlipInfo } from '../records'
import { getFirstSlipInfo, mapGroups, matchesSelection } from '../rules/entries'
import { buildSlipInfoRequest, findSingleCode } from '../rules/slipType'
import type { SlipContext } from './context'
import type { FreeBets } from './freeBets'
import type { LineLink } from './lineLink'
import type { Singles } from './singles'
import type { Stakes } from './stakes'
import { saveToLocalStorage } from './storage'

interface Needs {
  stakes: Stakes
  singles: Singles
  freeBets: FreeBets
  line: LineLink
}

/** Asks for the server's view of the slip, and takes it over. */
export function useSlipInfo(slip: SlipContext, { stakes, singles, freeBets, line }: Needs) {
  const { state, getters, selected } = slip
  const auth = useAuthStore()

  /** An answer holds the limits and freebets of whoever has asked, so a login or logout meanwhile begins it anew. */
  async function ask(
    entries: readonly SlipEntry[],
    code: string | null,
    { silent = false } = {},
  ): Promise<BatchedSlipInfo | null> {
    const isSameLoginState = auth.rememberLoginState()
    try {
      const request = buildSlipInfoRequest(entries, code, state.singleSlipTypeCode)
      const answer = await getBatchedSlipData(request, { silent })
      if (isSameLoginState()) {
        state.singleSlipTypeCode = findSingleCode(getFirstSlipInfo(answer)?.slipTypes ?? []) ?? state.singleSlipTypeCode
        return answer
      }
    } catch (error) {
      // The client drops what is under way before it sends a login.
      const isDropped = error instanceof ApiRequestAbortedError && !error.originalError
      if (isSameLoginState() && !isDropped) throw error
    }
    return ask(entries, code, { silent })
  }

  /** Of all codes only those of systems begin with a digit. */
  function setSystemValue(code: string | null) {
    if (code && /^\d/.test(code)) state.selectedSystemValue = code
  }

  /** No amount of one customer or currency waits for the next. The next answer brings the limits and freebets. */
  function forgetAmounts() {
    freeBets.clearFreeBet()
    stakes.preset(0)
    state.multiSinglesMetaInfo = new Map()
    if (!state.batchedSlipInfo) return
    const unknown = { minStake: null, maxStake: null, freeBets: null }
    state.batchedSlipInfo = mapGroups(state.batchedSlipInfo, (group) => ({ ...group, ...unknown }))
    state.isSlipInfoOutdated = true
    singles.updateMultiSinglesMetaInfo()
    saveToLocalStorage(slip)
  }

  /** Tells whether the answer was about the runners that the slip holds; no other is taken. */
  function apply(answer: BatchedSlipInfo, { isBackgroundUpdate = false } = {}): boolean {
    state.incorrectSyncState = !matchesSelection(answer, selected.selectedEntriesIds)
    if (state.incorrectSyncState) return false
    const wasOutdated = state.isSlipInfoOutdated
    state.isSlipInfoOutdated = false
    if (isEqual(answer, state.batchedSlipInfo)) return true

    state.batchedSlipInfo = answer
    state.slipEntryCache = []
    singles.updateMultiSinglesMetaInfo()
    freeBets.collectOffered()
    if (!isBackgroundUpdate || wasOutdated) stakes.fitStakeToLimits()
    setSystemValue(getters.slipType)
    saveToLocalStorage(slip)
    line.announceLocks()
    line.announceOdds()
    return true
  }

  return { ask, apply, forgetAmounts, setSystemValue }
}

export type SlipInfoKeeper = ReturnType<typeof useSlipInfo>
