import { useI18n } from '@/core/app/i18n'
import { useConfirm } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import { useIsStanding } from '@/core/utils/dom'
import { LiveChatStatus } from '../client/records'
import { useLiveChatStore } from '../store/liveChat.store'
import { LiveChatMode } from '../store/LiveChatMode'

/** The two ways out of the window: putting it aside while the chat goes on, and leaving the chat. */
export function useChatClosing(hide: () => void) {
  const chat = useLiveChatStore()
  const { $t } = useI18n()
  const confirm = useConfirm()
  const isStanding = useIsStanding()

  function leave() {
    hide()
    if (chat.mode === LiveChatMode.started) chat.setMode(LiveChatMode.opened)
  }

  /** A chat that an operator had taken stays on the screen, to be rated. */
  async function endChat() {
    const wasWaiting = chat.currentChat.status === LiveChatStatus.INCOMING
    await chat.closeChat().catch(noop)
    if (chat.isChatLive || !isStanding()) return
    if (wasWaiting) return leave()
    // Its last record asks for the rating.
    await chat.getChat().catch(noop)
    if (chat.mode === LiveChatMode.started && !chat.isChatLive) chat.showAsPreviousChat()
  }

  async function close() {
    if (!chat.isChatLive) return leave()
    const isSure = await confirm({
      title: $t('DUV2_LIVECHAT_MODAL_CLOSE_TITLE'),
      confirmMessage: $t('DUV2_LIVECHAT_MODAL_CLOSE_DESCRIPTION'),
      buttons: [{}, { label: $t('DUV2_MOBILE_CANCEL') }],
    })
    if (isSure) await endChat()
  }

  function dismiss() {
    const isOver = chat.mode === LiveChatMode.preopened || (chat.mode === LiveChatMode.started && !chat.isChatLive)
    if (isOver) void close()
    else hide()
  }

  return { close, dismiss }
}
