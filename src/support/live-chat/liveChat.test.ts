/*
 * Runs the real store, draft, survey and connection against a test backend with a clock of its
 * own. Before each test a customer logs in; the test then opens a chat, holds back an answer or
 * plants a mishap, and reads the outcome from the store and the draft. Most cases are about order:
 * answers that come late, get lost or belong to a session that is over. Tests share the clock and
 * the backend handle, and reach the store by calling `useLiveChatStore` again.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { onPage } from '@/core/app/testing/onPage'
import { sleep } from '@/core/async'
import { logger } from '@/core/logging'
import { MediaHelper } from '@/core/utils/dom'
import { useUserStore } from '@/customer/session'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { chatSessionOf } from '../../../backend/chat/desk.ts'
import { useLiveChatStore } from './store/liveChat.store'
import { useChatConnection } from './window/useChatConnection'
import { useChatDraft } from './window/useChatDraft'
import { useChatSurvey } from './window/useChatSurvey'

/**
 * The backend reads this variable at each call, so adding to it moves the service's time on
 * without any waiting. Tests only ever add to it.
 */
let now = Date.now()
const current = useBackendInTests({ now: () => now })
const path = (operation: string) => `/live-chat/chat/${operation}`
const texts = () => useLiveChatStore().currentChat.conversation.map(({ message }) => message)

async function logIn(login: string) {
  const user = useUserStore()
  // A login aborts what new stores have asked for.
  await current.server.settle()
  await user.auth({ username: login, password: 'Pass-1234' })
  await current.server.settle()
}

/**
 * The closing poll matters: it sets `chatDataReceived`, so that whatever comes later counts as
 * news and not as the chat's past. The question "Hello" is held apart from the conversation, which
 * is why `texts()` does not list it.
 */
async function startChat() {
  const chat = useLiveChatStore()
  await chat.openChat(true)
  await chat.startChat({ question: 'Hello', betId: '' })
  await chat.getChat()
  return chat
}

const useDraft = () =>
  onPage(() => useChatDraft({ getDefaultSubject: () => '', getBetId: () => '', focusInput: () => {} })).used

/** The operator answers what has been written, and the next poll brings it. */
async function awaitOperator() {
  now += 3_000
  await useLiveChatStore().getChat()
}

// The store is created before the login, so that its watch on `isLoggedIn` is already there when
// the login changes it.
beforeEach(async () => {
  vi.spyOn(MediaHelper, 'playSound').mockResolvedValue()
  useLiveChatStore()
  await logIn('1000001')
})

it('lets no older poll take a message away', async () => {
  const chat = await startChat()
  // `held.answered` resolves once the service has made its answer, which the store gets only at
  // `release`. This poll therefore knows nothing of "Second". The message begins later in the
  // request order, so the poll's record no longer counts and is not applied.
  const held = current.server.holdAnswer(path('get'))
  const poll = chat.getChat()
  await held.answered
  await chat.message('Second')
  held.release()
  await poll
  expect(texts()).toEqual(['Second'])
})

// The old answer is released only when the next customer is logged in. A check for "somebody is
// logged in" would let it through; the store has to notice that the session is another one.
it('shows the next customer nothing of a poll that was under way at the logout', async () => {
  const chat = await startChat()
  await chat.message('My secret')
  const held = current.server.holdAnswer(path('get'))
  const poll = chat.getChat()
  await held.answered
  await useUserStore().logout()
  expect(chat.enabled).toBe(false)
  await logIn('1000005')
  held.release()

  expect(await poll).toBe(false)
  expect(texts()).toEqual([])
  expect(chat.mode).toBe('opened')
})

it('takes no settings that were asked for before the logout', async () => {
  const chat = useLiveChatStore()
  // Not awaited on purpose: `loadSettings` has passed its own login check and is waiting for the
  // answer when the login state flips. Only the check for the same customer after the wait can
  // still stop it.
  const late = chat.loadSettings(true)
  useAuthStore().setLoggedIn(false)
  await late
  expect(chat.enabled).toBe(false)
})

it.each([
  { muted: false, sounds: 1 },
  { muted: true, sounds: 0 },
])(
  "sounds $sounds times for the operator's answer, never for one's own words (muted: $muted)",
  async ({ muted, sounds }) => {
    const chat = await startChat()
    // Forgets any sound from starting the chat, so that the count covers this conversation alone.
    vi.mocked(MediaHelper.playSound).mockClear()
    chat.setMuted(muted)
    await chat.message('Second')
    await awaitOperator()
    // Brings the operator's answer a second time. Its uid is known by now, so the count stays at
    // one.
    await chat.getChat()
    await sleep(0)
    expect(MediaHelper.playSound).toHaveBeenCalledTimes(sounds)
  },
)

// A second call running by itself would read the interim mode "preopened", take it for a choice to
// leave the previous chat, and could end in "busy". Both calls share one promise instead.
it('asks once for two openings at a time', async () => {
  const chat = useLiveChatStore()
  await Promise.all([chat.openChat(true), chat.openChat(true)])
  expect(current.server.requests.flat().filter((name) => name === path('open'))).toHaveLength(1)
  expect(chat).toMatchObject({ mode: 'opened', loaded: true })
})

it.each([
  { ending: 'ended', status: 3 },
  { ending: 'unanswered', status: 4 },
  { ending: 'timed out', status: 5 },
  { ending: 'missed', status: 6 },
])('offers a new chat after one that is $ending', async ({ status }) => {
  const chat = await startChat()
  // Changes the service's own record, so the store learns of the ending only through the next
  // poll. That poll also makes the record the last chat, and opening from "preopened" then means
  // that the customer wants a new one.
  Object.assign(chatSessionOf(current.server.backend.world.customers.find('1000001')!).chat!, { status })
  await chat.getChat()
  expect(chat.mode).toBe('preopened')
  expect(chat.activeChat.question).toBe('Hello')
  await chat.openChat(true)
  expect(chat.mode).toBe('opened')
})

it('takes a service without encryption for none', async () => {
  const chat = useLiveChatStore()
  chat.updateChatSettings({ code: 'c', session: 's', endpoint: 'http://chat.test/' })
  expect(chat.enabled).toBe(false)
  expect(await chat.startChat({ question: 'Hello', betId: '' })).toBe(false)
  expect(current.server.requests).toEqual([])
})

// The answer to the message itself decides. If it fails, text and file both stay; if it succeeds,
// both are gone, whatever happens to the poll that follows.
it.each([
  { when: 'the connection breaks', operation: 'message', text: 'Hi', files: 1 },
  { when: 'only the poll after it fails', operation: 'get', text: '', files: 0 },
])('leaves "$text" in the field when $when', async ({ operation, text, files }) => {
  const chat = await startChat()
  chat.addUploadedFiles([{ id: 1, name: 'a.png', url: 'https://a.test/a.png' }])
  const { message, isReturned, send } = useDraft()
  current.server.backend.mishaps.add({ kind: 'offline', operation: path(operation), times: 1 })
  // The test never fills the field itself, so a "Hi" found there afterwards was put back by
  // `send`.
  await send('Hi')
  await current.server.settle()
  expect(message.value).toBe(text)
  expect(isReturned.value).toBe(text !== '')
  expect(chat.tempFiles).toHaveLength(files)
})

it('says that a message was not sent until the customer changes it or it is sent', async () => {
  await startChat()
  const { message, isReturned, send } = useDraft()
  current.server.backend.mishaps.add({ kind: 'offline', operation: path('message'), times: 1 })
  await send('Hi')
  // Any change ends the notice for good: going back to the very words that were returned does not
  // raise it again.
  message.value = 'Hi!'
  expect(isReturned.value).toBe(false)
  message.value = 'Hi'
  const sending = send('Hi')
  expect(isReturned.value).toBe(false)
  await sending
  message.value = 'Hi'
  expect(isReturned.value).toBe(false)
})

it('gives a text back that came too late for the chat, or found nobody free', async () => {
  const chat = await startChat()
  const { message, send } = useDraft()
  await chat.message('bye')
  // By now the service has ended the chat, but the store has not polled and still holds it as
  // live. The text is therefore sent and refused.
  now += 3_000
  await send('Refused by the service')
  expect(message.value).toBe('Refused by the service')

  // This poll tells the store of the end, and in "preopened" the draft hands the text back.
  await chat.getChat()
  await send('Never sent')
  expect(message.value).toBe('Never sent')

  // Opening from "preopened" allows a new question, and the test service answers the question
  // "busy" by having nobody free.
  await chat.openChat(true)
  await send('busy')
  expect(chat.mode).toBe('busy')
  expect(message.value).toBe('busy')
})

it('does not offer a message again that arrived though its answer was lost', async () => {
  const chat = await startChat()
  const { message, send } = useDraft()
  const file = { id: 1, name: 'a.png', url: 'https://a.test/a.png' }
  // A message names its files by id only, so the service must know the upload beforehand to return
  // it with the message.
  chatSessionOf(current.server.backend.world.customers.find('1000001')!).uploads.push(file)
  chat.addUploadedFiles([file])
  // With "lost" the service has done the work and only its answer goes missing; with "offline" the
  // request does not arrive. After "lost" the text stays in the field until a record shows that it
  // was received.
  current.server.backend.mishaps.add({ kind: 'lost', operation: path('message'), times: 1 })
  await send('Hi')
  expect(message.value).toBe('Hi')
  expect(chat.tempFiles).toHaveLength(1)
  await chat.getChat()
  await nextTick()
  expect(texts()).toEqual(['Hi'])
  expect(message.value).toBe('')
  expect(chat.tempFiles).toEqual([])
})

it('leaves alone what is typed after a lost answer, also the same words once more', async () => {
  const chat = await startChat()
  const { message, send } = useDraft()
  current.server.backend.mishaps.add({ kind: 'lost', operation: path('message'), times: 1 })
  await send('Hi')
  await chat.getChat()
  await nextTick()
  // The lost "Hi" is settled by now. The next record still contains it, and must not be taken as
  // proof that this second "Hi" was sent too.
  message.value = 'Hi'
  await awaitOperator()
  await nextTick()
  expect(message.value).toBe('Hi')
})

// After a lost start, "Hi" turns out to be the question already, so nothing more is sent, while
// "Hi there" differs and follows as a message. After a lost message, "Hi" is found in the
// conversation and stays there once.
it.each([
  { operation: 'start', again: 'Hi', question: 'Hi', sent: [] },
  { operation: 'start', again: 'Hi there', question: 'Hi', sent: ['Hi there'] },
  { operation: 'message', again: 'Hi', question: 'Hello', sent: ['Hi'] },
])('sends "$again" after a lost answer to $operation: $sent', async ({ operation, again, question, sent }) => {
  const chat = useLiveChatStore()
  if (operation === 'message') await startChat()
  else await chat.openChat(true)
  const { message, send } = useDraft()
  current.server.backend.mishaps.add({ kind: 'lost', operation: path(operation), times: 1 })
  await send('Hi')
  expect(message.value).toBe('Hi')

  // Names no operation, so it hits whichever request comes next: the look at what the service
  // holds. While that fails the doubt remains, and the text must stay in the field instead of
  // being sent blindly.
  current.server.backend.mishaps.add({ kind: 'offline', times: 1 })
  await send(again)
  expect(message.value).toBe(again)
  await send(again)
  expect(message.value).toBe('')
  await chat.getChat()
  expect(chat.currentChat.question).toBe(question)
  expect(texts()).toEqual(sent)
  // One request across all three sends: the doubtful one was not repeated.
  expect(current.server.requests.flat().filter((name) => name === path(operation))).toHaveLength(1)
})

it('finds the chat whose start seemed to have failed, and keeps what is typed meanwhile', async () => {
  const chat = useLiveChatStore()
  await chat.openChat(true)
  const { message, send } = useDraft()
  // The mounted connection finds the chat by itself, without another `send`. The field no longer
  // holds the words of the lost start, so it is left as it is.
  const { page: window } = onPage(() => useChatConnection(() => false))
  current.server.backend.mishaps.add({ kind: 'lost', operation: path('start'), times: 1 })
  await send('Hi')
  message.value = 'Hi, are you there?'
  await vi.waitFor(() => expect(chat).toMatchObject({ mode: 'started', currentChat: { question: 'Hi' } }), 5_000)
  await nextTick()
  expect(message.value).toBe('Hi, are you there?')
  window.unmount()
})

it("replaces a page's subject by the next page's, and nothing that was typed", async () => {
  const subject = shallowRef('My bet')
  const { message } = onPage(() =>
    useChatDraft({ getDefaultSubject: () => subject.value, getBetId: () => '', focusInput: () => {} }),
  ).used
  // The rows build on each other. Text equal to the current subject counts as untouched and is
  // replaced; "My payment is late" differs from the subject "My payment" and survives its removal.
  for (const [typed, next, shown] of [
    ['My bet', 'My payment', 'My payment'],
    ['My payment is late', '', 'My payment is late'],
  ] as const) {
    message.value = typed
    subject.value = next
    await nextTick()
    expect(message.value).toBe(shown)
  }
})

it('puts the buttons of the bot back when the press did not arrive', async () => {
  const chat = await startChat()
  await chat.message('buttons')
  await awaitOperator()
  current.server.backend.mishaps.add({ kind: 'offline', operation: path('bot/payload'), times: 1 })
  // Not awaited yet, because the buttons must vanish in the same step as the press, before any
  // answer. The failure then restores both of them, and a second press works.
  const press = chat.doAction(2)
  expect(chat.currentChat.actions).toEqual([])
  await expect(press).rejects.toMatchObject({ isMutation: true })
  expect(chat.currentChat.actions).toHaveLength(2)
  expect(await chat.doAction(2)).toBe(true)
})

it('lets no older poll offer a pressed button of the bot again', async () => {
  const chat = await startChat()
  await chat.message('buttons')
  await awaitOperator()
  const heldPoll = current.server.holdAnswer(path('get'))
  const poll = chat.getChat()
  await heldPoll.answered
  // Holding the press as well proves the point: when the old poll arrives, the press has no answer
  // yet, so the list is empty only because the poll's record was dropped.
  const heldPress = current.server.holdAnswer(path('bot/payload'))
  const press = chat.doAction(2)
  heldPoll.release()
  await poll
  expect(chat.currentChat.actions).toEqual([])
  heldPress.release()
  await press
})

it('asks again at the next showing when the settings had failed', async () => {
  vi.spyOn(logger, 'error').mockReturnValue()
  const chat = useLiveChatStore()
  // Takes away the settings that the login brought, so that the connection has to ask for them and
  // meets the planted error.
  chat.updateChatSettings(null)
  const answer = { errors: [{ message: 'No', extensions: { errorCode: 'TECHNICAL_ERROR' } }] }
  current.server.backend.mishaps.add({ kind: 'answer', operation: 'getLiveChatSettings', answer, times: 1 })
  const hidden = shallowRef(false)
  const { page: window } = onPage(() => useChatConnection(() => hidden.value))
  await vi.waitFor(() => expect(chat).toMatchObject({ loaded: true, enabled: false }))

  hidden.value = true
  // Without this tick the change to hidden and back would fall together, and a watcher would see
  // no change at all.
  await nextTick()
  hidden.value = false
  await vi.waitFor(() => expect(chat).toMatchObject({ loaded: true, enabled: true, mode: 'opened' }))
  window.unmount()
})

it.each(['closing it', 'a restart'])('rates the chat on the screen after %s', async (after) => {
  const chat = await startChat()
  await chat.closeChat()
  // After closing, the rated chat is still the current one. After the reset it is known only as
  // the last chat from the answer to opening, and the rating has to find it there.
  if (after === 'a restart') {
    chat.resetState()
    await chat.openChat(true)
  }
  await useChatSurvey().submitSurvey({ rating: 4, comment: '' })
  expect(chat.mode).toBe('preopened')
  expect(chat.activeChat).toMatchObject({ question: 'Hello', hasSurvey: true, surveyRating: 4 })
})

it('polls a second after each answer, good or bad, while the chat is live and the window there', async () => {
  const chat = await startChat()
  await current.server.settle()
  // Set only after the requests have settled, since those may need real timers. Just the two
  // timeout functions are replaced.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const getChat = vi.spyOn(chat, 'getChat').mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 3_000))
    throw new Error('Lost')
  })
  // The window counts as hidden here, and polling goes on regardless as long as the chat is live.
  const { page: window } = onPage(() => useChatConnection(() => true))
  await vi.advanceTimersByTimeAsync(0)
  getChat.mockClear()

  // A round takes four seconds, three until the answer fails and one of pause. Ten seconds thus
  // hold three calls, at about 1, 5 and 9 seconds; a fixed beat of one second would give far more.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(getChat).toHaveBeenCalledTimes(3)
  // The third poll is still waiting for its answer at this moment. Its failure after the unmount
  // must not start another round.
  window.unmount()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(getChat).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
