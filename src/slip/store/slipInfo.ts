import type { SlipEntry } from '@/api'
import { isEqual } from 'lodash-es'
import { getBatchedSlipData } from '../api'
import type { BatchedSlipInfo } from '../records'
import { getFirstSlipInfo, matchesSelection } from '../rules/entries'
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

  async function ask(entries: readonly SlipEntry[], code: string | null, { silent = false } = {}) {
    const answer = await getBatchedSlipData(buildSlipInfoRequest(entries, code, state.singleSlipTypeCode), { silent })
    state.singleSlipTypeCode = findSingleCode(getFirstSlipInfo(answer)?.slipTypes ?? []) ?? state.singleSlipTypeCode
    return answer
  }

  /** Of all codes only those of systems begin with a digit. */
  function setSystemValue(code: string | null) {
    if (code && /^\d/.test(code)) state.selectedSystemValue = code
  }

  /** Tells whether the answer was about the runners that the slip holds; no other is taken. */
  function apply(answer: BatchedSlipInfo, { isBackgroundUpdate = false } = {}): boolean {
    state.incorrectSyncState = !matchesSelection(answer, selected.selectedEntriesIds)
    if (state.incorrectSyncState) return false
    state.isSlipInfoOutdated = false
    if (isEqual(answer, state.batchedSlipInfo)) return true

    state.batchedSlipInfo = answer
    state.slipEntryCache = []
    singles.updateMultiSinglesMetaInfo()
    freeBets.collectOffered()
    if (!isBackgroundUpdate) stakes.fitStakeToLimits()
    setSystemValue(getters.slipType)
    saveToLocalStorage(slip)
    line.announceLocks()
    line.announceOdds()
    return true
  }

  return { ask, apply, setSystemValue }
}

export type SlipInfoKeeper = ReturnType<typeof useSlipInfo>
