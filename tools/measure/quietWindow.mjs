/*
 * Starts a browser with a fresh profile and drives one page of it over the DevTools protocol,
 * without a browser library. The address is read from the browser's error output, a page is opened
 * over HTTP, and its socket is wrapped in a small set of helpers that the caller's function
 * receives. Commands, polling, taps and traces all go through that one socket. The page can be
 * used only until the caller's function settles, since the browser and profile are then removed.
 */
import { spawn } from 'node:child_process'
import { EventEmitter, once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { setTimeout as sleep } from 'node:timers/promises'
import { WebSocket } from 'ws'
import { findBrowser } from '../browser.mjs'

async function connectToPage(browser) {
  for await (const line of createInterface(browser.stderr)) {
    const host = /listening on ws:\/\/([^/]+)/.exec(line)?.[1]
    if (!host) continue
    browser.stderr.resume()
    const page = await (await fetch(`http://${host}/json/new`, { method: 'PUT' })).json()
    const socket = new WebSocket(page.webSocketDebuggerUrl)
    await once(socket, 'open')
    return socket
  }
  throw new Error('The browser ended before it could be asked. Run `node tools/ready.mjs --browser`.')
}

function drive(socket) {
  const messages = new EventEmitter()
  socket.on('message', (text) => {
    const message = JSON.parse(text)
    // An answer carries the id of its command and an event carries a method, so one emitter serves
    // both: the answer to command 7 is emitted as "7".
    messages.emit(message.method ?? String(message.id), message.params ?? message)
  })
  let lastId = 0

  async function send(method, params) {
    socket.send(JSON.stringify({ id: ++lastId, method, params }))
    // Nothing is awaited between sending and listening, so the answer cannot come too early, and
    // commands under way together each wait for their own id.
    const [{ result, error }] = await once(messages, String(lastId))
    if (error) throw new Error(`${method}: ${error.message}`)
    return result
  }

  // The function travels as source text, so it sees nothing of the scope it was written in; its
  // argument must survive JSON.
  const callOf = (script, argument) => `(${script})(${JSON.stringify(argument)})`

  async function evaluate(script, argument) {
    const options = { expression: callOf(script, argument), awaitPromise: true, returnByValue: true }
    const { result, exceptionDetails } = await send('Runtime.evaluate', options)
    if (exceptionDetails) throw new Error(result.description)
    return result.value
  }

  async function poll(find, selector) {
    // Gives up after 200 looks with 100 ms between them, at least 20 seconds. A falsy result means
    // "not yet".
    for (let look = 0; look < 200; look++) {
      const found = await evaluate(find, selector)
      if (found) return found
      await sleep(100)
    }
    throw new Error(`The page does not show "${selector}".`)
  }

  const waitFor = (selector) => poll((wanted) => document.querySelector(wanted) !== null, selector)

  /** On the first such element that nothing covers. */
  async function tap(selector) {
    const point = await poll((wanted) => {
      for (const element of document.querySelectorAll(wanted)) {
        const { x, y, width, height } = element.getBoundingClientRect()
        const middle = { x: x + width / 2, y: y + height / 2 }
        const control = element.closest('button, a') ?? element
        // The hit may be a label or icon inside the button, which counts as the button. Outside
        // the window there is no hit, so such elements are passed over.
        if (control.contains(document.elementFromPoint(middle.x, middle.y))) return middle
      }
      return null
    }, selector)
    await send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
    await send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }

  /** The processor time of each task of the page's thread: unlike the clock, it does not grow on a busy machine. */
  async function traceTasks(act) {
    const events = []
    messages.on('Tracing.dataCollected', ({ value }) => events.push(...value))
    await send('Tracing.start', { traceConfig: { includedCategories: ['disabled-by-default-devtools.timeline'] } })
    await act()
    // Listening for the end starts before it is asked for, so the event cannot slip past.
    await Promise.all([once(messages, 'Tracing.tracingComplete'), send('Tracing.end')])
    messages.removeAllListeners('Tracing.dataCollected')
    const threads = events.filter(({ args }) => args?.name === 'CrRendererMain')
    // Thread ids are matched together with their process. The times are in microseconds: 1,500
    // becomes 1.5 ms, and a task without one counts as 0.
    return events
      .filter(({ name, pid, tid }) => name === 'RunTask' && threads.some((one) => one.pid === pid && one.tid === tid))
      .map(({ tdur = 0 }) => tdur / 1000)
  }

  const addInitScript = (script, argument) =>
    send('Page.addScriptToEvaluateOnNewDocument', { source: callOf(script, argument) })

  return { send, evaluate, waitFor, tap, traceTasks, addInitScript }
}

/**
 * A phone-sized window whose network nobody watches. Playwright always does, and for that the page's thread decodes
 * each answer twice more: with 1,000 events that would be the longest task of all.
 */
export async function inQuietWindow(flags, look) {
  const profile = mkdtempSync(join(tmpdir(), 'measure-'))
  const common = ['--headless', '--no-sandbox', '--disable-dev-shm-usage', '--remote-debugging-port=0']
  const browser = spawn(findBrowser(), [...common, `--user-data-dir=${profile}`, ...flags])
  // Registered at once, so that an early end is not missed.
  const ended = once(browser, 'close')
  const page = drive(await connectToPage(browser))
  try {
    await page.send('Page.enable')
    await page.send('Emulation.setDeviceMetricsOverride', {
      width: 412,
      height: 915,
      deviceScaleFactor: 1,
      mobile: true,
    })
    await page.send('Emulation.setTouchEmulationEnabled', { enabled: true })
    // Awaited here, or the browser would be closed while the caller still uses it.
    return await look(page)
  } finally {
    // Not by a signal: the program may be a script, whose browser would live on.
    void page.send('Browser.close')
    // The profile is in use until the process has ended, so it is deleted only afterwards.
    await ended
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
  }
}
