export { useSlipSelectedEntriesStore } from './store/selectedEntries.store'
export { getSlipModule, useSlipModule, type SlipContext } from './store/slip.module'
export { getSlipEntryId, parseSlipEntryId, type SlipEntryId } from './store/slipEntryId'
