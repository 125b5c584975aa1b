import { computed, shallowRef } from 'vue'

/** Lists that stand side by side and fold together to their first rows. */
export function useFoldedLists<List extends { rows: readonly unknown[] }>(
  getLists: () => List[],
  foldedLength: number,
) {
  const isExpanded = shallowRef(false)
  const whole = computed(getLists)

  return {
    isExpanded,
    canExpand: computed(() => whole.value.some(({ rows }) => rows.length > foldedLength)),
    lists: computed<List[]>(() =>
      isExpanded.value ? whole.value : whole.value.map((list) => ({ ...list, rows: list.rows.slice(0, foldedLength) })),
    ),
  }
}
