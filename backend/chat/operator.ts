import type { Call } from '../area.ts'
import { addEntry, chatStatus, endChat, isLive, type Chat, type ChatFile, type ChatSession } from './desk.ts'

/** After a message of the customer, in milliseconds. */
const beginsTyping = 1_000
const answers = 2_500

const sampleFiles: readonly ChatFile[] = [
  { name: 'passport.png', url: '/pictures/passport-placeholder.png' },
  { name: 'rules.pdf', url: '{origin}/live-chat/samples/rules.pdf' },
]

/** The operator speaks: a person on the page /backend, or the script below. */
export function say(chat: Chat, date: number, text: string, files: readonly ChatFile[] = []): void {
  Object.assign(chat, { status: chatStatus.inChat, typing: false, actions: [] })
  addEntry(chat, date, 'staff', text, files)
}

/** The first matter that has a word of the text, by how its words begin; the last reply suits everything. */
function replyTo(text: string, { demo }: Pick<Call, 'demo'>): string {
  const { operatorReplies } = demo<{ operatorReplies: { about: string[]; reply: string }[] }>('cms/faq')
  const isAbout = (beginnings: string[]) =>
    new RegExp(String.raw`(?<!\p{L})(?:${beginnings.join('|')})`, 'iu').test(text)
  return operatorReplies.find(({ about }) => isAbout(about))?.reply ?? ''
}

function answer(chat: Chat, date: number, text: string, call: Call) {
  const words = (ru: string, en: string) => call.say<string>({ ru, en })
  if (text === 'files') {
    say(chat, date, '', sampleFiles)
  } else if (text === 'buttons') {
    say(chat, date, words('Это помогло?', 'Did it help?'))
    chat.actions = [
      { type: 'LIKE', title: words('Да', 'Yes'), payload: { n: 1 } },
      { type: 'OPERATOR', title: words('Позвать человека', 'A person'), payload: 2 },
    ]
  } else if (text === 'bye') {
    say(chat, date, words('Удачи!', 'Good luck!'))
    endChat(chat)
  } else {
    say(
      chat,
      date,
      text ? replyTo(text, call) : words('Спасибо, получили. Смотрим.', 'Thank you, we have it and are looking.'),
    )
  }
}

/** Does what the operator would have done by now. He has no timers, so a test may move the clock. */
export function letOperatorWork({ chat, unanswered, isAttended }: ChatSession, call: Call): void {
  if (isAttended) return
  const now = call.world.now()
  for (let next = unanswered[0]; next && isLive(chat); next = unanswered[0]) {
    if (now < next.at + answers) {
      if (now >= next.at + beginsTyping) Object.assign(chat, { status: chatStatus.inChat, typing: true })
      return
    }
    unanswered.shift()
    answer(chat, next.at + answers, next.text, call)
  }
}
