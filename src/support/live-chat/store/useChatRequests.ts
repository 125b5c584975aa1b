import { useCustomerDataStore, useSessionMemory } from '@/customer/session'
import type { LiveChatResultReply } from '../client/replies'
import type { ChatState } from './useChatState'

/** Says for whom a request to the chat service is, and what becomes of its answer. */
export function useChatRequests(state: ChatState) {
  const customer = useCustomerDataStore()
  const rememberSession = useSessionMemory()

  function getSender() {
    const { code, session, endpoint } = state
    return { code: code.value, session: session.value, login: customer.login, endpoint: endpoint.value }
  }
  type Sender = ReturnType<typeof getSender>

  /** Gives no reply when there is no service, or when the one who asked has logged out. */
  async function ask<Reply>(request: (sender: Sender) => Promise<Reply>): Promise<Reply | undefined> {
    if (!state.endpoint.value) return undefined
    const isSameSession = rememberSession()
    try {
      const reply = await request(getSender())
      return isSameSession() ? reply : undefined
    } catch (error) {
      if (isSameSession()) throw error
      return undefined
    }
  }

  /** The same for what must not be repeated before somebody has looked whether it arrived. */
  async function askOnce<Reply>(request: (sender: Sender) => Promise<Reply>): Promise<Reply | undefined> {
    try {
      return await ask(request)
    } catch (error) {
      state.isInDoubt.value = true
      throw error
    }
  }

  const isAccepted = async (request: (sender: Sender) => Promise<LiveChatResultReply>) =>
    (await ask(request))?.result === 'OK'

  return { ask, askOnce, isAccepted }
}
