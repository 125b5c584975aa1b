/*
 * Fills an open chat with messages from the operator's side, then traces the page's tasks while
 * further ones come in one at a time. The operator's messages are posted from Node straight to the
 * server, so the page spends time only on receiving and drawing them. Opening, filling and slowing
 * the processor all come before the trace, which keeps their cost out of the result.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import { prepareApp, slowDown } from './livePage.mjs'
import { inQuietWindow } from './quietWindow.mjs'

const held = 500
const added = 8

async function say(origin, text, times = 1) {
  const answer = await fetch(`${origin}/backend/chat/say`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ login: '1000001', text, times }),
  })
  if (!answer.ok) throw new Error(`The operator could not write: ${await answer.text()}`)
}

/** The processor time of every task while an operator writes into an open chat of 500 messages. */
export function measureChatTasks(origin) {
  return inQuietWindow([], async (page) => {
    await page.addInitScript(prepareApp)
    // A page that does nothing by itself, so that all tasks are the chat's.
    await page.send('Page.navigate', { url: `${origin}/#/faq` })
    await page.waitFor('.faq-search section')
    await sleep(2_000)
    await page.evaluate(() => window.mainApp.dispatch('OPEN_CHAT', {}))
    await page.tap('.chat-text-area')
    await page.send('Input.insertText', { text: 'Hello' })
    await page.tap('.chat-footer__row .button:last-child')
    await page.waitFor('.chat-message--client')
    await say(origin, 'The rules of this bet stand at https://example.org/rules, under "Settlement".', held)
    await page.waitFor('.chat-message--staff')
    // The wait above ends with the first such message, so this gives the rest time to be drawn.
    await sleep(2_000)
    await slowDown(page)
    return page.traceTasks(async () => {
      // From 501 to 508: each link is new, so the wait below cannot be met by an earlier message.
      for (let number = held + 1; number <= held + added; number++) {
        await say(origin, `See https://example.org/${number}`)
        await page.waitFor(`.chat-link[href$="/${number}"]`)
        await sleep(500)
      }
    })
  })
}
