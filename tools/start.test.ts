/*
 * Runs the start script as a real child process and judges it by what it prints and by what its
 * server then answers. Each call collects the output of one child, the tests pick the address out
 * of that text, and a visitor sends requests to it. The children stay in a shared list until the
 * hook after each test kills them.
 */
import { spawn, type ChildProcess } from 'node:child_process'
import { afterEach, expect, it } from 'vitest'
import { Visitor } from '../backend/testVisitor.ts'

const running: ChildProcess[] = []
// Emptying the list while handing out its children keeps a later test from killing them again.
afterEach(() => running.splice(0).forEach((child) => child.kill()))

/** Runs the start script until it has told everything, or has given up. */
function start(...options: string[]): Promise<string> {
  const { VITEST: _, ...env } = process.env
  const child = spawn(process.execPath, ['tools/start.mjs', ...options], { env })
  running.push(child)
  return new Promise((resolve) => {
    let text = ''
    const take = (part: Buffer) => {
      text += part.toString()
      // The whole text so far is searched, as a chunk may end in the middle of the word.
      if (text.includes('Ctrl+C')) resolve(text)
    }
    child.stdout.on('data', take)
    child.stderr.on('data', take)
    child.on('exit', () => resolve(text))
  })
}
const addressesIn = (text: string) => text.match(/http:\/\/[^\s/]+/g) ?? []

it('starts client and back end together, says so with one address, and gives way when the port is taken', async () => {
  const [first, refused] = await Promise.all([
    start('--port', '0', '--mishap', 'http503:getRules', '--live', '7'),
    start('--port', '0', '--mishap', 'flood'),
  ])
  expect(refused).toContain('There is no mishap "flood"')
  const [address = '', ...others] = addressesIn(first)
  expect(others).toEqual([])
  expect(first).toMatch(/1000001 .*\n.*1000002 /)
  const sectionOf = async (id: string) => (await new Visitor(address).send('GET', `/backend/sections/${id}`)).text
  expect(await sectionOf('mishaps')).toContain('http503 for getRules')
  expect(await sectionOf('line')).toContain('7 events are in play')

  // The first server is still running here, which is what makes its port taken.
  const { port } = new URL(address)
  const second = await start('--port', port)
  expect(second).toContain(`Port ${port} is taken`)
  expect(addressesIn(second)).not.toEqual([address])
}, 180_000)

it('serves a client that is English of itself when everybody is to be answered in English', async () => {
  const [address = ''] = addressesIn(await start('--port', '0', '--language', 'en'))
  const client = new Visitor(address)
  const texts = (await client.send('GET', '/src/core/errors/bootstrapTranslations.ts')).text
  expect(texts).toContain('"DUV2_TECHNICAL_ERROR":"A technical error occurred.')
  expect(texts).toContain('"VITE_LOCALE": "en_US"')
}, 180_000)
