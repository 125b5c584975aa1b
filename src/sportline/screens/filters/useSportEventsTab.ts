import { watch } from 'vue'

export type SportEventsTabEvents = { 'redirect-from-tab': []; 'reset-filter': [] }

/** A tab asks its page to leave when it becomes empty. One that was opened empty, by its address, stays. */
export function useSportEventsTab(
  needRedirectFromTab: () => boolean,
  emit: (event: 'redirect-from-tab') => void,
): void {
  watch(needRedirectFromTab, (isNeeded) => {
    if (isNeeded) emit('redirect-from-tab')
  })
}
