import { loadChunkWithRetry } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useIsStanding } from '@/core/utils/dom'
import { onBeforeUnmount, onMounted, shallowRef, watch, type Component } from 'vue'
import { reportSupport } from '../../reportSupport'
import { useLiveChatStore } from '../store/liveChat.store'

export interface ChatRequest {
  betId?: string | undefined
}

/** Opens and hides the chat window. Its code comes with the first opening, and it then stays until the logout. */
export function useChatOpening(getRequest: () => ChatRequest | undefined) {
  const chat = useLiveChatStore()
  const isStanding = useIsStanding()
  const chatWindow = shallowRef<Component>()
  const betId = shallowRef('')

  async function open(): Promise<void> {
    chatWindow.value ??= await loadChunkWithRetry(() => import('../window/LiveChat.vue'))
    if (chat.isOpened || !isStanding()) return
    reportSupport({ onlineChat: { openOnlineChat: true } })
    chat.setOpenOnCreated(false)
    chat.setIsOpened(true)
  }

  /** By the prompt or the floating button: a new chat begun there is not about the bet of an earlier one. */
  function openByItself(): Promise<void> {
    if (!chat.isChatLive) betId.value = ''
    return open()
  }

  const hide = () => chat.setIsOpened(false)

  watch(
    getRequest,
    async (request) => {
      if (!request) return
      betId.value = request.betId ?? ''
      await open()
    },
    { immediate: true },
  )
  onMounted(() => chat.openOnCreated && open())
  // A session that ends by itself under the open window finds it open again after the next login. Whoever logs out has
  // done with it, and the next to log in may be somebody else.
  onBeforeUnmount(() => {
    if (chat.isOpened && !useAuthStore().isLogoutOwed()) chat.setOpenOnCreated(true)
    hide()
  })

  return { chatWindow, betId, openByItself, hide }
}
