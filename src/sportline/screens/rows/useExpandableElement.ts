import { sleep } from '@/core/async'
import { isBoolean, isObject } from '@/core/guards'
import { localStorageManager } from '@/core/storage'
import { computed, nextTick, shallowRef, watch, type Ref } from 'vue'

export const expandAnimationDuration = 250
const localStorageKey = 'sport-element-expand-state'

export interface ExpandableElementProps {
  /** Names the block's stored state. Without it the block is always open. */
  expandKey?: string | null | undefined
  isDefaultExpanded?: boolean | undefined
}

function getStateInStorage(): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(localStorageManager.getItem(localStorageKey) ?? '{}')
    return isObject(stored) && !Array.isArray(stored) ? stored : {}
  } catch {
    // Blocks open and close all the same, and the next toggle writes a sound record.
    return {}
  }
}

/** A block that the customer can close, and that remembers it. `content` is its `ExpandableContent`. */
export function useExpandableElement(
  props: Readonly<ExpandableElementProps>,
  content: Readonly<Ref<{ measure(): number } | null>>,
) {
  const isExpanded = shallowRef(false)
  const expandAnimationActive = shallowRef(false)
  const pinnedHeight = shallowRef<number>()

  const isExpandable = computed(() => Boolean(props.expandKey))
  const isCollapsed = computed(() => isExpandable.value && !isExpanded.value)

  // A live sport has its key only among all events, so the key may come later than the block.
  watch(
    () => props.expandKey,
    (key) => {
      const stored = key ? getStateInStorage()[key] : undefined
      isExpanded.value = isBoolean(stored) ? stored : Boolean(props.isDefaultExpanded)
    },
    { immediate: true },
  )

  async function toggleExpandState({ value }: { value: boolean }): Promise<void> {
    if (!props.expandKey || expandAnimationActive.value) return
    localStorageManager.setItem(localStorageKey, JSON.stringify({ ...getStateInStorage(), [props.expandKey]: value }))
    expandAnimationActive.value = true

    // A block that has never been open gets its content now.
    await nextTick()
    pinnedHeight.value = content.value?.measure()
    await nextTick()
    // Measuring lays the block out at the pinned height; without that it would have no height to close from.
    if (!value) content.value?.measure()
    await sleep(value ? expandAnimationDuration : 1)

    isExpanded.value = value
    pinnedHeight.value = undefined
    expandAnimationActive.value = false
  }

  return {
    isExpandable,
    isCollapsed,
    /** For the headline, whose arrow turns at the tap. */
    isShownExpanded: computed(() => isExpanded.value !== expandAnimationActive.value),
    contentProps: computed(() => ({
      isHidden: isCollapsed.value,
      isMoving: expandAnimationActive.value,
      pinnedHeight: pinnedHeight.value,
    })),
    toggleExpandState,
  }
}
