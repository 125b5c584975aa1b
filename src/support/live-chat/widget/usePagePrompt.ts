import { InlineChatHideCondition } from '@/api'
import { useRouterStore } from '@/core/app/stores/router'
import { Timer } from '@/core/async'
import { waitBrowserRedraw } from '@/core/utils/dom'
import { computed, nextTick, shallowReadonly, shallowRef, watch } from 'vue'
import { useInlineChatsStore } from './inlineChats.store'
import { findPrompt } from './promptMatch'

const shownFor: Partial<Record<InlineChatHideCondition, number>> = {
  [InlineChatHideCondition.SECONDS_3]: 3_000,
  [InlineChatHideCondition.SECONDS_5]: 5_000,
  [InlineChatHideCondition.SECONDS_10]: 10_000,
}

/** The prompt of the open page: it waits for its delay, unfolds once, and then stays folded until another one applies. */
export function usePagePrompt(isChatOpen: () => boolean) {
  const router = useRouterStore()
  const prompts = useInlineChatsStore()
  const prompt = computed(() => findPrompt(prompts.inlineChats, router.currentRoute?.fullPath ?? ''))
  /** The delay has run out on this page. */
  const isArmed = shallowRef(false)
  const isWidgetOpened = shallowRef(false)
  const fold = () => void (isWidgetOpened.value = false)

  watch(isChatOpen, fold)
  // A tap beside the prompt folds it, and still does its work on the page. So does typing: it may lie over the field.
  watch(isWidgetOpened, (isOpened, _, onCleanup) => {
    if (!isOpened) return
    for (const action of ['click', 'input']) {
      document.addEventListener(action, fold, { capture: true })
      onCleanup(() => document.removeEventListener(action, fold, { capture: true }))
    }
  })
  watch(
    () => prompt.value?.id,
    (_id, _before, onCleanup) => {
      isArmed.value = false
      fold()
      if (!prompt.value) return
      const { timeout, hideCondition } = prompt.value
      let isCurrent = true
      let timer = Timer.setTimeout(() => void unfold(), timeout ?? 0)
      onCleanup(() => {
        isCurrent = false
        Timer.clearTimeout(timer)
      })

      async function unfold() {
        if (isChatOpen()) return
        isArmed.value = true
        // The card is drawn folded first, so that its unfolding can be seen.
        await nextTick()
        await waitBrowserRedraw()
        if (!isCurrent || isChatOpen()) return
        isWidgetOpened.value = true
        const duration = hideCondition && shownFor[hideCondition]
        if (duration) timer = Timer.setTimeout(fold, duration)
      }
    },
    { immediate: true },
  )

  return { prompt, isArmed: shallowReadonly(isArmed), isWidgetOpened: shallowReadonly(isWidgetOpened), fold }
}
