// The frame imports this file, so the slip's own store is not offered here: load it by its file, `slip.store.ts`.
export type { BetCashOutProperties } from './cashout/BetCashOutProperties'
export { BetCashOutMode } from './cashout/enums'
export type { SlipCaption, SlipListItem } from './records'
export { useSlipSelectedEntriesStore } from './selectedEntries.store'
export { getSlipEntryId, type SlipEntryId } from './slipEntryId'
