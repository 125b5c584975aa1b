/*
 * Keeps the CRM messages of the logged-in customer, and loads, reads and deletes them. Turning on
 * starts a session that fetches the configuration, logs in, opens the realtime connection and then
 * loads the list; turning off drops all of it. Every step that waits compares its own session
 * object with the current one, so a late answer cannot reach the next customer. Pending deletes
 * and late reads are applied to each loaded list, because an answer may be older than what the
 * customer has done since.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { noop } from '@/core/async'
import { isSecureAddress } from '@/core/utils/text'
import { useCustomerDataStore } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { CustomerNotificationSource, type MessageRef } from '../notifications/CustomerNotificationMessage'
import { useLateReads } from '../notifications/lateReads'
import { usePendingDeletes } from '../notifications/pendingDeletes'
import { useMessageDeletion } from '../notifications/useMessageDeletion'
import { createCrmClient, type CrmAccess } from './crmClient'
import { fromCrmMessage, isCrmMessage, type CrmMessage } from './crmMessage'
import { FastTrackRealtimeConnection } from './FastTrackRealtimeConnection'

const { FAST_TRACK } = CustomerNotificationSource

/** One customer's time at the CRM. An answer that was asked for in another is dropped. */
interface CrmSession {
  /**
   * Set once the login has succeeded. Without it no list is asked for, no reading is sent, and a
   * deletion counts as failed.
   */
  access?: CrmAccess
  /**
   * Present until the first load has ended, so that others can wait for that load instead of
   * sending a second one.
   */
  starting?: Promise<void>
}

/** The customer's inbox at the outside CRM. Whatever goes wrong there, the customer is not told. */
export const useFastTrackStore = defineStore('fast-track', () => {
  const siteConfig = useSiteConfigStore()
  const auth = useAuthStore()
  const customer = useCustomerDataStore()
  const client = createCrmClient(() => siteConfig.fastTrackBlock?.requestTimeout)
  const connection = new FastTrackRealtimeConnection()
  const pendingDeletes = usePendingDeletes<number>()
  const lateReads = useLateReads<number>()
  let session: CrmSession | undefined

  /** Absent while the store is off and until its first load has ended. */
  const messages = shallowRef<readonly CrmMessage[]>()

  const configurationAddress = computed(() => siteConfig.fastTrackBlock?.notificationsConfigApiUrl ?? '')
  const customerToken = computed(() => customer.customerData?.fastTrackToken ?? '')
  const isOn = computed(
    () => auth.isLoggedIn && customerToken.value !== '' && isSecureAddress(configurationAddress.value),
  )
  // While the store is off this is an empty list, which the inbox takes as an answer. While it is
  // on but not yet loaded it is undefined, which the inbox waits for.
  const preparedMessages = computed(() => (isOn.value ? messages.value?.map(fromCrmMessage) : []))
  const unreadCounter = computed(() => messages.value?.filter(({ IsRead }) => !IsRead).length ?? 0)

  // Ignores a message that is already held or is being deleted. A new one goes to the front.
  function add(message: CrmMessage) {
    const held = messages.value ?? []
    const isKnown = held.some(({ MessageId }) => MessageId === message.MessageId)
    if (!isKnown && !pendingDeletes.has(message.MessageId)) messages.value = [message, ...held]
  }

  // Returns early, without an error, when the session has changed or the CRM gives too little to
  // go on. The token is read before the first wait, so the login and the connection use the same
  // one.
  async function logIn(own: CrmSession): Promise<void> {
    const token = customerToken.value
    const { fusionUrl, pusherKey, pusherRegion } = await client.getConfiguration(configurationAddress.value)
    if (own !== session || !isSecureAddress(fusionUrl) || !pusherKey || !pusherRegion) return
    const { Success, Data } = await client.logIn({ fusionUrl, token })
    // A UserId of 0 counts as no login.
    if (own !== session || !Success || !Data?.User.UserId) return

    // Set before connecting, so that the list can still be loaded when the realtime connection
    // fails.
    own.access = { fusionUrl, token: Data.Authentication.AuthToken }
    await connection.connect({
      fusionUrl,
      pusherKey,
      pusherRegion,
      brandId: siteConfig.fastTrackBlock?.brandId ?? '',
      brandName: siteConfig.fastTrackBlock?.brandName ?? '',
      sessionId: token,
      userId: Data.User.UserId,
      onNewPusherMessage(payload) {
        if (own === session && isCrmMessage(payload)) add(payload)
      },
      // Asks for the whole list again, since messages may have been sent while the connection was
      // closed.
      onReopened: () => void load(own),
    })
  }

  /** A failed load keeps the list; either way there is one afterwards, so that the inbox waits no longer. */
  async function loadList(own: CrmSession): Promise<void> {
    if (own !== session) return
    const answer = own.access && (await client.getMessages(own.access).catch(noop))
    if (own !== session) return
    // A success without Data means an empty list. A refusal, an error or a missing login keeps
    // what is held, or gives [] when nothing is.
    const loaded = answer?.Success ? (answer.Data ?? []) : (messages.value ?? [])
    messages.value = loaded
      .filter(({ MessageId }) => !pendingDeletes.has(MessageId))
      .map((message) => (lateReads.has(message.MessageId) ? { ...message, IsRead: true } : message))
  }

  const load = (own: CrmSession) => lateReads.during(() => loadList(own))

  // The load also runs after a failed login: it then sends nothing but turns the absent list into
  // [], which ends the inbox's wait for this source.
  async function start(own: CrmSession): Promise<void> {
    await logIn(own).catch(noop)
    await load(own)
    delete own.starting
  }

  /** During the start it is the start's own load that is waited for. */
  async function fetchMessages(): Promise<void> {
    if (session) await (session.starting ?? load(session))
  }

  async function setMessageAsRead({ id, source }: MessageRef): Promise<void> {
    if (source !== FAST_TRACK) throw new Error('You cannot call setRead message on not FastTrack message type')
    const own = session
    if (!own?.access) return
    const { Success } = await client.markAsRead(own.access, Number(id))
    if (!Success || own !== session) return
    // Noted as well as changed below, because a list that is already on its way would bring the
    // message back as unread.
    lateReads.note(Number(id))
    messages.value = messages.value?.map((held) => (held.MessageId === id ? { ...held, IsRead: true } : held))
  }

  const deleteMultiple = useMessageDeletion({
    source: FAST_TRACK,
    pendingDeletes,
    idOf: ({ MessageId }: CrmMessage) => MessageId,
    drop: () => (messages.value = messages.value?.filter(({ MessageId }) => !pendingDeletes.has(MessageId))),
    // add refuses ids that are still pending, so a failed id must have left pendingDeletes before
    // this runs.
    restore: (failed) => failed.forEach(add),
    async send(id) {
      const answer = session?.access && (await client.delete(session.access, id))
      // A refusal arrives as an ordinary answer; throwing makes it count as a failure like a
      // broken request.
      if (!answer?.Success) throw new Error('The CRM has not deleted the message')
    },
  })

  async function deleteMessage({ id, source }: MessageRef): Promise<void> {
    if (source !== FAST_TRACK) throw new Error('You cannot call delete message on not FastTrack message type')
    await deleteMultiple(messages.value?.filter(({ MessageId }) => MessageId === id) ?? [])
  }

  watch(
    isOn,
    (on) => {
      connection.disconnect()
      messages.value = undefined
      // A new object for each session, even for the same customer, since the late answers are told
      // apart by identity. It is assigned before start runs, because the steps of start compare
      // against it.
      session = on ? {} : undefined
      if (session) session.starting = start(session)
    },
    // At once: a logout and the next login must never look like no change.
    { immediate: true, flush: 'sync' },
  )

  return { messages, preparedMessages, unreadCounter, fetchMessages, setMessageAsRead, deleteMessage, deleteMultiple }
})
