import { useCustomerMemory } from '@/customer/session'
import type { CustomerNotificationSource, MessageRef } from './CustomerNotificationMessage'
import { settleInBatches } from './settleInBatches'

export interface MessageDeletion<Message, Id extends MessageRef['id']> {
  source: CustomerNotificationSource
  pendingDeletes: Set<Id>
  idOf: (message: Message) => Id
  drop: (messages: readonly Message[]) => void
  restore: (messages: readonly Message[]) => void
  /** Fails unless the message is deleted. */
  send: (id: Id) => Promise<unknown>
}

/** Messages leave their list at once and the requests follow. The result names those that failed and are back. */
export function useMessageDeletion<Message, Id extends MessageRef['id']>({
  source,
  pendingDeletes,
  idOf,
  drop,
  restore,
  send,
}: MessageDeletion<Message, Id>): (messages: readonly Message[]) => Promise<MessageRef[]> {
  const rememberCustomer = useCustomerMemory()

  return async (messages) => {
    if (messages.length === 0) return []
    const isSameCustomer = rememberCustomer()
    for (const message of messages) pendingDeletes.add(idOf(message))
    drop(messages)

    const failed: Message[] = []
    await settleInBatches(messages, async (message) => {
      // In the next customer's session the same id names another message.
      if (isSameCustomer()) await send(idOf(message)).catch(() => failed.push(message))
    })
    if (!isSameCustomer() || failed.length === 0) return []

    for (const message of failed) pendingDeletes.delete(idOf(message))
    restore(failed)
    return failed.map((message) => ({ id: idOf(message), source }))
  }
}
