/*
 * Runs the operations listed for the client against one running backend and passes when neither
 * its log nor the answers show a fault. Each operation starts from its own visitor and its own
 * login.
 */
import { expect, it } from 'vitest'
import { Backend } from './server.ts'
import { listClientOperations } from './testOperations.ts'
import { Visitor } from './testVisitor.ts'

it('answers every operation of the client itself, and as its schema says', async () => {
  const lines: string[] = []
  const backend = new Backend({ log: (line) => lines.push(line) })
  const origin = await backend.listen()
  for (const { name, document, input } of await listClientOperations()) {
    const visitor = new Visitor(origin)
    await visitor.logIn('1000007')
    const [outcome] = await visitor.batch({ id: name, query: document, options: input })
    // Other refusals pass: an operation may be turned down, but its input must be understood.
    if (outcome?.refusal?.['classification'] === 'ValidationError') lines.push(`${name} is not taken.`)
  }
  await backend.close()
  // Answers that are missing, incomplete or broken are named in the log, beside what the outbox sends.
  expect(lines.filter((line) => !/^(SMS|CALL|EMAIL) to /.test(line))).toEqual([])
}, 30_000)
