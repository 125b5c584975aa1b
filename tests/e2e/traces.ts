// What a window leaves behind, and the search for secrets in it.
import { unescape } from 'node:querystring'
import { escapeRegExp } from 'lodash-es'
import type { ConsoleMessage, Page } from 'playwright-core'

/** A number counts also in groups, as a card or a passport shows it, but not by chance inside a longer one. */
const patternOf = (secret: string) =>
  new RegExp(/^\d+$/.test(secret) ? `(?<!\\d)${secret.split('').join('[\\s+.-]?')}(?!\\d)` : escapeRegExp(secret), 'i')

/** The text of a message only hints at what its objects hold. */
async function spellOut(message: ConsoleMessage) {
  // An object is gone with its frame.
  const values = await Promise.all(message.args().map((value) => value.jsonValue().catch(String)))
  return [message.text(), values]
}

/** Listens from now on. `find` names each secret with each place where it stands: "PIN in console". */
export function watchTraces(page: Page, backendLog: readonly string[]) {
  const context = page.context()
  const messages: Promise<unknown>[] = []
  const logRecords: string[] = []
  const addresses: string[] = []
  context.on('console', (message) => void messages.push(spellOut(message)))
  context.on('request', (request) => {
    addresses.push(request.url())
    const body = request.postData()
    if (body?.includes('saveLog')) logRecords.push(body)
  })
  page.on('websocket', (socket) => addresses.push(socket.url()))
  page.on('framenavigated', (frame) => addresses.push(frame.url()))

  async function readPlaces() {
    const { cookies, origins } = await context.storageState({ indexedDB: true })
    const session = await page.evaluate(() => Object.entries(sessionStorage))
    // Where `useApp` keeps it.
    const isOfKeyStore = ([key]: [string, unknown]) => key.startsWith('key-store ')
    return {
      'local storage': origins.map(({ localStorage }) => localStorage),
      'session storage': session.filter((entry) => !isOfKeyStore(entry)),
      'key store': session.filter(isOfKeyStore),
      cookies,
      IndexedDB: origins.map((origin) => Reflect.get(origin, 'indexedDB')),
      'history state': await page.evaluate(() => history.state),
      console: await Promise.all(messages),
      'log records': logRecords,
      'back-end log': backendLog,
      addresses,
    }
  }

  async function find(secrets: Readonly<Record<string, string>>): Promise<string[]> {
    return Object.entries(await readPlaces()).flatMap(([place, content]) => {
      const text = unescape(JSON.stringify(content))
      return Object.entries(secrets)
        .filter(([, secret]) => patternOf(secret).test(text))
        .map(([name]) => `${name} in ${place}`)
    })
  }

  return { find }
}

/** Watches the page from now on. Gives the names of the texts that it has held so far, if only for a moment. */
export async function watchScreen(page: Page, texts: Readonly<Record<string, string>>) {
  const seen = await page.evaluateHandle((texts) => {
    const names = new Set<string>()
    function look() {
      const shown = document.body.textContent.replaceAll(/\s+/g, ' ')
      for (const [name, text] of Object.entries(texts)) if (shown.includes(text)) names.add(name)
    }
    look()
    new MutationObserver(look).observe(document.body, { subtree: true, childList: true, characterData: true })
    return names
  }, texts)
  return () => seen.evaluate((names) => [...names].sort())
}
