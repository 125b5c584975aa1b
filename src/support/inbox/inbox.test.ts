/*
 * Tests the inbox store together with the real stores of its three sources, over stubbed servers.
 * A test replaces single answers in the shared sources object, mostly before openInbox logs in and
 * waits for every source, and then compares the keys and the unread count that the customer would
 * see. Each source holds one unread message with id 1 unless a test says otherwise, so a mix-up
 * between sources shows at once. Answers that must come late are held back with a Deferred.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { Deferred, noop } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { useFastTrackStore } from '../crm/fastTrack.store'
import { CustomerNotificationSource } from '../notifications/CustomerNotificationMessage'
import { useCustomerNotificationsModule } from '../notifications/customerNotifications.module'
import {
  crmAnswer,
  crmMessage,
  logInWith,
  notice,
  operatorMessage,
  stubMessageSources,
} from '../notifications/testing/messageSources'
import { useInboxStore } from './inbox.store'
import { useNoticeMessagesStore } from './noticeMessages.store'
import { useOperatorMessagesStore } from './operatorMessages.store'

const { ALCR, CMS, FAST_TRACK } = CustomerNotificationSource
/**
 * Messages of the same moment follow the order of the sources in the store: CRM, notices,
 * operators.
 */
const all = ['1-fast-track', '1-alcr', '1-cms']
const fail = () => Promise.reject(new Error('Down'))
/**
 * Undefined while the inbox is still waiting, which is not the same as an empty list.
 */
const keys = () => useInboxStore().allMessages?.map(({ key }) => key)
const unread = () => useCustomerNotificationsModule().getters.unreadCounter

let sources: ReturnType<typeof stubMessageSources>
beforeEach(() => {
  sources = stubMessageSources()
})

/**
 * Null means a customer without a CRM token. Undefined falls back to 'token', which the table rows
 * that name no token rely on.
 */
async function openInbox(token: string | null = 'token') {
  logInWith(token)
  const inbox = useInboxStore()
  await inbox.settleSources()
  return inbox
}

it('lists the newest first, those of one moment by source, and one with an unreadable date last', async () => {
  sources.crm.list = () =>
    crmAnswer([crmMessage(3, { Date: 'soon' }), crmMessage(1), crmMessage(2, { Date: '2024-03-05 10:20:01' })])
  await openInbox()
  expect(keys()).toEqual(['2-fast-track', ...all, '3-fast-track'])
  // Three from the CRM and one from each of the other two; the unreadable date does not keep a
  // message from being counted.
  expect(unread()).toBe(5)
})

it.each([
  { trouble: 'the operators fail', spoil: () => (sources.operations['getCustomerNotifications'] = fail), gone: CMS },
  { trouble: 'the notices fail', spoil: () => (sources.operations['getNotifications'] = fail), gone: ALCR },
  { trouble: 'the CRM is out of reach', spoil: () => (sources.crm.configuration = fail), gone: FAST_TRACK },
  {
    trouble: 'the CRM refuses the login',
    // The request itself succeeds here, but Success is false. The store then has no access and
    // never asks for the list.
    spoil: () => (sources.crm.login = () => crmAnswer(undefined, false)),
    gone: FAST_TRACK,
  },
  { trouble: 'the CRM gives no list', spoil: () => (sources.crm.list = fail), gone: FAST_TRACK },
  { trouble: 'the customer has no CRM token', token: null, gone: FAST_TRACK },
])('shows the other sources when $trouble', async ({ spoil, token, gone }) => {
  spoil?.()
  await openInbox(token)
  expect(keys()).toEqual(all.filter((key) => key !== `1-${gone}`))
})

it('shows after a moment what is there, while one source hangs', async () => {
  // Only the timers are faked, so that the wait of two seconds can be skipped.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // Never settles, so the CRM's list stays absent for the whole test.
  sources.crm.list = () => new Promise(noop)
  logInWith('token')
  const inbox = useInboxStore()
  // Ends with the operators' list; the flush after it lets the notices arrive too.
  await inbox.loadMessages()
  await flushPromises()
  expect(keys()).toBeUndefined()
  // Looking up a single message does not wait for the slow source, and the id may be a string or a
  // number.
  expect(inbox.messageByIdAndSource({ id: '1', source: CMS })).toBeDefined()
  vi.advanceTimersByTime(2_000)
  expect(keys()).toEqual(['1-alcr', '1-cms'])
})

it.each(['getCustomerNotifications', 'getNotifications'])('says that messages are missing after %s', async (name) => {
  const answer = sources.operations[name]!
  sources.operations[name] = fail
  const inbox = await openInbox()
  expect(inbox.failure).toMatchObject({ message: 'Down' })
  sources.operations[name] = answer
  const retry = inbox.settleSources()
  // Checked before the retry has answered: the old failure goes as soon as a new load begins.
  expect(inbox.failure).toBeUndefined()
  await retry
  expect(inbox.failure).toBeUndefined()
  expect(keys()).toEqual(all)
})

// The null entry is left out without counting as a failure of its source.
it('shows the other messages beside an unreadable one', async () => {
  Object.assign(sources.operations, {
    getCustomerNotifications: () => ({ allOperatorMessages: [null, operatorMessage(1)] }),
    getNotifications: () => ({ items: [null, notice('1')], next: null }),
  })
  const inbox = await openInbox()
  expect(inbox.failure).toBeUndefined()
  expect(keys()).toEqual(all)
})

it('tells once of a server that fails for two sources', async () => {
  Object.assign(sources.operations, { getCustomerNotifications: fail, getNotifications: fail })
  logInWith(null)
  // loadMessages rejects with the operators' error. The notices' rejection has to be caught inside
  // it, or it would turn up here as unhandled and the customer would be told twice.
  const unhandled = await collectUnhandled(() => expect(useInboxStore().loadMessages()).rejects.toThrow('Down'))
  expect(unhandled).toEqual([])
})

it.each([CMS, ALCR, FAST_TRACK])('reads and deletes only the message of %s among three with one id', async (source) => {
  const inbox = await openInbox()
  const message = inbox.messageByIdAndSource({ id: '1', source })!
  await inbox.setRead(message)
  expect(inbox.allMessages?.filter(({ isRead }) => isRead)).toMatchObject([{ source }])
  // One of three was read, so two are left.
  expect(unread()).toBe(2)

  await inbox.setClicked(message)
  expect(sources.sent('doMarkAsClicked')).toEqual(source === ALCR ? [{ id: '1' }] : [])

  inbox.toggleCheck(message)
  // The result names the messages that could not be deleted, so an empty list means success.
  expect(await inbox.deleteChecked()).toEqual([])
  expect(keys()).toEqual(all.filter((key) => key !== message.key))
})

it.each([CMS, ALCR, FAST_TRACK])('deletes a single message of %s, and puts it back after a failure', async (source) => {
  const inbox = await openInbox()
  const message = inbox.messageByIdAndSource({ id: '1', source })!
  // Replaced only after opening, so that the lists have loaded and just the deletion fails.
  Object.assign(sources.operations, { removeCustomerMessage: fail, doDeleteNotification: fail })
  sources.crm.change = fail
  const deletion = inbox.deleteMessage(message)
  // Checked before the deletion is awaited: the message disappears at once, not when the server
  // answers.
  expect(keys()).toEqual(all.filter((key) => key !== message.key))
  // Resolves although the server failed; the only sign is that the message is back.
  await deletion
  expect(keys()).toEqual(all)
})

it('lets no source take a message of another for its own', async () => {
  await openInbox()
  // Id 1 exists in every source, so without the check on the source each store would find a
  // message of its own to change.
  const message = { id: 1, source: CMS }
  await expect(useFastTrackStore().setMessageAsRead(message)).rejects.toThrow('not FastTrack message type')
  await expect(useFastTrackStore().deleteMessage(message)).rejects.toThrow('not FastTrack message type')
  await expect(useNoticeMessagesStore().deleteMessage(message)).rejects.toThrow('not ALCR message type')
  expect(keys()).toEqual(all)
})

it('keeps messages read when lists and a count from before the reading come after it', async () => {
  const inbox = await openInbox()
  const late = new Deferred()
  const afterwards = (answer: unknown) => () => late.promise.then(() => answer)
  Object.assign(sources.operations, {
    getCustomerNotifications: afterwards({ allOperatorMessages: [operatorMessage(1)] }),
    getNotifications: afterwards({ items: [notice('1')], next: null }),
    // The count is held back until the lists have ended. loads is declared further down, which
    // works because this function runs only once the count is asked for, after that declaration.
    getCustomerNotificationsCount: () => loads.then(() => ({ unreadMessagesCount: 1 })),
  })
  sources.crm.list = afterwards(crmAnswer([crmMessage(1)]))
  const loads = inbox.settleSources()
  const counting = useCustomerNotificationsModule().actions.loadUnreadCount()
  // Each message is read while the lists are still on their way, so the answers that follow
  // describe an older state.
  for (const message of inbox.allMessages!) await inbox.setRead(message)
  late.resolve()
  await loads
  expect(inbox.allMessages?.filter(({ isRead }) => !isRead)).toEqual([])
  await counting
  // The late answer says 1, but the operators' message has been read in the meantime.
  expect(unread()).toBe(0)

  // What a later load calls unread is so.
  await inbox.settleSources()
  // The same answers now belong to a load that began after the reading, so they are believed: one
  // unread message from each source.
  expect(unread()).toBe(3)
})

it('keeps deleted messages out of answers that still hold them', async () => {
  const inbox = await openInbox()
  await inbox.deleteAll()
  // The stubs still list the deleted messages, so this load would bring them back if their ids
  // were forgotten after the deletion.
  await inbox.settleSources()
  // A push of a deleted message has to be refused just like a loaded one.
  sources.announce(crmMessage(1))
  expect(keys()).toEqual([])
  expect(unread()).toBe(0)
})

it('puts back and names what could not be deleted, and loads it again', async () => {
  const inbox = await openInbox()
  sources.operations['removeCustomerMessage'] = fail
  // The CRM refuses with an ordinary answer while the operators' request is rejected; both must
  // count as failures. The notice is deleted as usual.
  sources.crm.change = () => crmAnswer(null, false)
  const deletion = inbox.deleteAll()
  expect(keys()).toEqual([])
  // In the order in which the inbox asks its sources, not in that of the failures.
  expect(await deletion).toEqual([
    { id: 1, source: FAST_TRACK },
    { id: 1, source: CMS },
  ])
  expect(keys()).toEqual(['1-fast-track', '1-cms'])
  await inbox.settleSources()
  // A failed id must no longer be held as deleted, or this load would filter the message out.
  expect(keys()).toEqual(['1-fast-track', '1-cms'])
})

it("deletes five at a time, and sends no further group in the next customer's session", async () => {
  const twelve = Array.from({ length: 12 }, (_, index) => operatorMessage(index + 1))
  const groups = [new Deferred(), new Deferred()]
  Object.assign(sources.operations, {
    getCustomerNotifications: () => ({ allOperatorMessages: twelve }),
    // Messages 1 to 5 wait for the first Deferred, apart from 2, which fails at once; from 6 on
    // they wait for the second.
    removeCustomerMessage: ({ messageId }: { messageId: number }) =>
      messageId === 2 ? fail() : groups[messageId <= 5 ? 0 : 1]?.promise,
  })
  const inbox = await openInbox()
  const deletion = inbox.deleteAll()
  // The first group leaves without any wait; the other seven are held back.
  expect(sources.sent('removeCustomerMessage')).toHaveLength(5)
  groups[0]?.resolve()
  await vi.waitFor(() => expect(sources.sent('removeCustomerMessage')).toHaveLength(10))

  // The second group is still unanswered when the customer changes.
  useAuthStore().setLoggedIn(false)
  await openInbox()
  groups[1]?.resolve()
  // Message 2 did fail, but in a session that is over, so it is not reported.
  expect(await deletion).toEqual([])
  // Messages 11 and 12 would have been the third group.
  expect(sources.sent('removeCustomerMessage')).toHaveLength(10)
  // Twelve from the operators and one from each of the others: what was deleted in the first
  // session does not hide anything in the next.
  expect(keys()).toHaveLength(14)
})

it('drops a list that comes after the logout', async () => {
  const answer = new Deferred()
  sources.operations['getCustomerNotifications'] = () =>
    answer.promise.then(() => ({ allOperatorMessages: [operatorMessage(1)] }))
  // Not awaited, so that the logout comes while the operators' answer is outstanding.
  const opening = openInbox()
  useAuthStore().setLoggedIn(false)
  answer.resolve()
  await opening
  // Undefined rather than empty: the late list has not been taken over at all.
  expect(useOperatorMessagesStore().preparedMessages).toBeUndefined()
  expect(unread()).toBe(0)
})

it("keeps the server's count of operators' messages when a pop-up is read before their list is here", async () => {
  sources.operations['getCustomerNotifications'] = fail
  // PUSH makes the notice a modal message, which can be read although the operators' list is
  // missing.
  sources.operations['getNotifications'] = () => ({ items: [notice('1', { displayType: 'PUSH' })], next: null })
  const inbox = await openInbox(null)
  await inbox.setRead(inbox.modalMessages[0]!)
  expect(inbox.modalMessages).toEqual([])
  // What remains is the operators' message that the server counted; reading the notice must not
  // reset that number to the empty list's zero.
  expect(unread()).toBe(1)
})
