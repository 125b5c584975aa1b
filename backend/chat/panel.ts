/*
 * Shows the chats and support requests on the staff page and lets a person step in for the
 * scripted operator. The view only reads the sessions and the desk; its controls name the routes
 * at the end, which do the changing. Both chat routes first pass through one shared step that
 * finds the live chat and silences the script.
 */
import { Refusal, type Route, type RouteCall } from '../area.ts'
import type { Customer } from '../customers.ts'
import { customerIn, numberIn, readJson, type Row, type Section } from '../sections.ts'
import { chatSessionOf, endChat, isLive, supportDesk } from './desk.ts'
import { say } from './operator.ts'

const mostShown = 10

/**
 * Gives no row or one, ready for flatMap. It does not run the script, so a reply that has come due
 * is missing here until something else lets the operator work.
 */
function chatRows(customer: Customer): Row[] {
  const { chat, betId } = chatSessionOf(customer)
  if (!chat) return []
  const { login } = customer
  const rating = chat.hasSurvey ? `rated ${chat.surveyRating}` : 'not rated'
  const state = isLive(chat) ? 'live' : `ended, ${rating}`
  const lines = chat.conversation
    .slice(-mostShown)
    .map(
      ({ messageType, message, files }) => `${messageType}: ${[message, ...files.map(({ name }) => name)].join(' ')}`,
    )
  const controls = [
    { label: 'Answer', call: 'POST /backend/chat/say', values: { login }, fields: [{ name: 'text', label: 'Text' }] },
    { label: 'Add 500 messages', call: 'POST /backend/chat/say', values: { login, text: 'A message', times: 500 } },
    { label: 'End the chat', call: 'POST /backend/chat/end', values: { login } },
  ]
  return [
    {
      id: `chat ${login}`,
      title: `Chat of ${login}${betId ? ` about bet ${betId}` : ''} (${state}): ${chat.question}`,
      lines,
      controls: isLive(chat) ? controls : [],
    },
  ]
}

export const supportSection: Section = {
  id: 'support',
  title: 'Support',
  order: 60,
  view: ({ world }) => {
    // Requests lie newest first, so ids count down from the length: three requests get 3, 2 and 1.
    // A fourth then gets 4 and the older ones keep their ids.
    const { isOnDuty, requests } = supportDesk(world)
    return {
      note:
        'The operator answers by himself until you answer in his place. ' +
        'He knows the messages "files", "buttons" and "bye"; the question "busy" finds nobody free.',
      controls: [
        {
          label: isOnDuty ? 'Send the operators home' : 'Call the operators back',
          call: 'POST /backend/chat/duty',
          values: { isOnDuty: !isOnDuty },
        },
      ],
      rows: [
        ...world.customers.all.flatMap(chatRows),
        ...requests.slice(0, mostShown).map((request, index) => ({ id: requests.length - index, ...request })),
      ],
    }
  },
}

async function attendChat(call: RouteCall) {
  const told = await readJson(call)
  const session = chatSessionOf(customerIn(told, call.world))
  if (!isLive(session.chat)) throw new Refusal('NO_CHAT', 'This customer has no live chat.')
  // Set only once the chat is known to be live. From here the script leaves the session alone,
  // replies already due included, until the customer starts another chat.
  session.isAttended = true
  return { told, chat: session.chat }
}

export const operatorControls: Record<string, Route> = {
  'POST /backend/chat/say': async (call) => {
    const { told, chat } = await attendChat(call)
    const { text, times } = told
    if (typeof text !== 'string') throw new Refusal('WRONG_VALUE', 'Write a text.')
    const count = times === undefined ? 1 : numberIn(told, 'times', 1)
    for (let said = 0; said < count; said++) say(chat, call.world.now(), text)
  },
  'POST /backend/chat/end': async (call) => endChat((await attendChat(call)).chat),
  'POST /backend/chat/duty': async (call) => {
    // Anything but a literal true, a missing value included, sends the operators home.
    supportDesk(call.world).isOnDuty = (await readJson(call))['isOnDuty'] === true
  },
}
