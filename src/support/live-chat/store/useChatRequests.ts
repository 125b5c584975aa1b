import { useCustomerDataStore, useCustomerMemory } from '@/customer/session'
import type { LiveChatResultReply } from '../client/replies'
import type { ChatState } from './useChatState'

interface ChatSender {
  code: string
  session: string
  login: string
  endpoint: string
}

export type ChatRequest<Reply> = (sender: ChatSender) => Promise<Reply>

/** Says for whom a request to the chat service is, and what becomes of its answer. */
export function useChatRequests(state: ChatState) {
  const customer = useCustomerDataStore()
  const rememberCustomer = useCustomerMemory()

  function getSender(): ChatSender {
    const { code, session, endpoint } = state
    return { code: code.value, session: session.value, login: customer.login, endpoint: endpoint.value }
  }

  /** Gives no reply when there is no service, or when the one who asked has logged out. */
  async function ask<Reply>(request: ChatRequest<Reply>): Promise<Reply | undefined> {
    if (!state.endpoint.value) return undefined
    const isSameCustomer = rememberCustomer()
    try {
      const reply = await request(getSender())
      return isSameCustomer() ? reply : undefined
    } catch (error) {
      if (isSameCustomer()) throw error
      return undefined
    }
  }

  /** The same for what must not be repeated before somebody has looked whether it arrived. */
  async function askOnce<Reply>(request: ChatRequest<Reply>): Promise<Reply | undefined> {
    try {
      return await ask(request)
    } catch (error) {
      state.isInDoubt.value = true
      throw error
    }
  }

  const isAccepted = async (request: ChatRequest<LiveChatResultReply>) => (await ask(request))?.result === 'OK'

  return { ask, askOnce, isAccepted }
}
