import { noop } from '@/core/async'
import { useIsStanding, useTimeout } from '@/core/utils/dom'
import { onMounted, watch } from 'vue'
import { useLiveChatStore } from '../store/liveChat.store'
import { LiveChatMode } from '../store/LiveChatMode'

/** From the end of one poll to the next. */
const pollPause = 1_000

/** Opens the chat with the window and polls it while it is live, hidden or not: so the floating button gets its count. */
export function useChatConnection(isHidden: () => boolean): void {
  const chat = useLiveChatStore()
  const isStanding = useIsStanding()
  const nextPoll = useTimeout(() => void poll())

  async function poll() {
    if (chat.isInDoubt) await chat.catchUp().catch(noop)
    else if (chat.isChatLive) await chat.getChat().catch(noop)
    if (isStanding()) awaitNextPoll()
  }
  const awaitNextPoll = () => nextPoll.start(pollPause)
  onMounted(awaitNextPoll)

  /** By the state of now: the window may have been shown again while the service was being asked. */
  function reportVisibility() {
    if (isStanding()) chat.setHiddenCallback(isHidden())
  }

  async function begin() {
    if (!isHidden()) await chat.openChat(true)
    reportVisibility()
    if (chat.mode === LiveChatMode.started) await chat.getChat()
  }
  begin().catch(noop)

  watch(isHidden, async (hidden) => {
    const hasNoChat = chat.mode === LiveChatMode.opened || chat.mode === LiveChatMode.busy
    // Settings that a lost connection has failed would leave the window "busy" until the next start.
    if (hasNoChat || (!hidden && !chat.enabled)) await chat.openChat(true)
    reportVisibility()
  })
}
