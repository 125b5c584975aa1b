import { useTemplateRef } from 'vue'
import { isFocusable } from '@/core/utils/form'

/** For a component that gives the focus to what its template calls `ref="focusable"`. Expose `focus` to its owner. */
export function useFocusable() {
  const focusable = useTemplateRef<unknown>('focusable')
  return {
    focusable,
    focus: () => {
      if (isFocusable(focusable.value)) focusable.value.focus()
    },
  }
}
