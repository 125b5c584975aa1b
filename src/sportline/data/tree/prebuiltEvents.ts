import type { ParseSportlineSettings } from '../records/options'
import type { SportEvent } from '../records/types'
import type { SportEventResponse } from '../wire/types'

interface PrebuiltEvent {
  /** Under other settings the record is of no use. */
  settings: ParseSportlineSettings
  sportEvent: SportEvent
}

/** The frozen records that `prebuildEvents` has made, by the event of the answer. They go when the answer does. */
export const prebuiltEvents = /* @__PURE__ */ new WeakMap<SportEventResponse, PrebuiltEvent>()
