import { getInlineChats, type InlineChat } from '@/api'
import { getApiClient } from '@/api/client'
import { noop } from '@/core/async'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** An offer to chat that belongs to certain pages. */
export type InlineChatItem = InlineChat

/** Loaded once for each run of the application; after a failure there are none. */
export const useInlineChatsStore = defineStore('inline-chats', () => {
  const inlineChats = shallowRef<readonly InlineChatItem[]>([])

  async function syncChats(): Promise<void> {
    const { items } = await getInlineChats(
      getApiClient(),
      (data) => data.queries.liveChat.getInlineChats,
      {},
      { silent: true },
    )
    inlineChats.value = items ?? []
  }
  syncChats().catch(noop)

  return { inlineChats, syncChats }
})
