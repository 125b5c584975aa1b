/*
 * Flattens an event of any type into separate computed fields, so that a template need not tell
 * the types apart. Fields that an event lacks come out as null, false or, for the kick-off, 0.
 */
import { SportlineType, type SportEvent } from '@/sportline/data'
import { computed, type Ref } from 'vue'

/** What a list shows of an event, whatever its kind. */
export function useSportEventInfo({ sportEvent }: { sportEvent: Readonly<Ref<SportEvent | null | undefined>> }) {
  // The check on `type` also narrows the union: `leagueName` and `marketName` are read from
  // outrights only.
  const outright = computed(() => (sportEvent.value?.type === SportlineType.Outright ? sportEvent.value : undefined))
  // An outright has no two sides, so its names and logos become null, just as they do while there
  // is no event.
  const sides = computed(() =>
    sportEvent.value?.type === SportlineType.Outright ? undefined : sportEvent.value?.competitors,
  )

  return {
    sportEventId: computed(() => sportEvent.value?.id ?? null),
    sportEventType: computed(() => sportEvent.value?.type ?? null),
    isLive: computed(() => sportEvent.value?.type === SportlineType.Live),
    hasZeroMargin: computed(() => sportEvent.value?.hasZeroMargin ?? false),
    matchProgress: computed(() =>
      sportEvent.value?.type === SportlineType.Live ? sportEvent.value.matchProgress : null,
    ),
    kickoff: computed(() => sportEvent.value?.kickoff ?? 0),
    moreCount: computed(() => sportEvent.value?.moreCount ?? null),
    hostName: computed(() => sides.value?.host.name ?? null),
    guestName: computed(() => sides.value?.guest.name ?? null),
    hostLogo: computed(() => sides.value?.host.logo ?? null),
    guestLogo: computed(() => sides.value?.guest.logo ?? null),
    championshipName: computed(() => outright.value?.leagueName ?? null),
    outrightName: computed(() => outright.value?.marketName ?? null),
  }
}
