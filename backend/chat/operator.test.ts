/*
 * Checks which scripted reply a customer gets to an opening question, in Russian and in English.
 * Each case has its own backend, whose clock is a variable, so the reply comes due without
 * waiting.
 */
import { expect, it, onTestFinished } from 'vitest'
import { Backend } from '../server.ts'
import { Visitor } from '../testVisitor.ts'
import { chatSessionOf, type Chat } from './desk.ts'

/** What the operator says to the question that begins a chat. */
async function ask(question: string, login = '1000001') {
  let now = Date.now()
  const backend = new Backend({ now: () => now })
  const visitor = new Visitor(await backend.listen())
  onTestFinished(() => backend.close())
  await visitor.logIn(login)
  const session = chatSessionOf(backend.world.customers.find(login)!).token
  await visitor.send('POST', '/live-chat/chat/start', { session, question })
  // The script holds back while `now < at + answers`, so a step of exactly 2,500 is just enough;
  // at 2,499 the operator would still be typing.
  now += 2_500
  const { text } = await visitor.send('POST', '/live-chat/chat/get', { session })
  // The opening question is kept outside the conversation, so only replies are joined here.
  return (JSON.parse(text) as Chat).conversation.map(({ message }) => message).join()
}

it.each([
  ['Когда придёт вывод на карту?', 'это решает банк'],
  ['Деньги не зачислены, а я пополнял', 'пришлите сюда чек'],
  ['ГДЕ МОЯ СТАВКА', 'протокол матча'],
  ['Не пришёл бонус за пополнение', 'Мои бонусы'],
  ['Какие нужны документы?', 'водительское удостоверение'],
  ['не могу войти', 'Забыли пароль?'],
  ['Привет (вы тут?', 'чуть подробнее'],
])('"%s" is answered with "%s"', async (question, reply) => {
  expect(await ask(question)).toContain(reply)
})

it('answers in the language of the customer', async () => {
  expect(await ask('Where is my withdrawal?', '1000005')).toContain('up to the bank')
})
