/*
 * Builds two tiny in-memory pages with the API plugin and reads the resulting chunks to see what
 * each one carries. The first page imports the second dynamically, which puts them into separate
 * chunks. Text patterns then pick out the queries, fragments and two enumeration values in each.
 */
import { join } from 'node:path'
import { build } from 'vite'
import { expect, it } from 'vitest'
import { apiPlugin } from './apiPlugin'

it('gives a page only the operations and enumerations that it uses', async () => {
  const pages: Record<string, string> = {
    first: `import { getRules, Theme } from '@/api'; console.log(getRules, Theme); import('second')`,
    second: `import { getEgsGameById, CaptchaType } from '@/api'; console.log(getEgsGameById, CaptchaType)`,
  }
  const result = await build({
    configFile: false,
    logLevel: 'silent',
    resolve: { alias: { '@': join(process.cwd(), 'src') } },
    plugins: [
      apiPlugin(),
      { name: 'pages', resolveId: (id) => (id in pages ? id : undefined), load: (id) => pages[id] },
    ],
    build: { write: false, minify: false, rolldownOptions: { input: 'first' } },
  })

  const chunks = [result].flat().flatMap((built) => ('output' in built ? built.output : []))
  const codeOf = (page: string) =>
    chunks.flatMap((chunk) => (chunk.type === 'chunk' && chunk.name === page ? chunk.code : []))
  const contents = (page: string) =>
    codeOf(page)
      .join('')
      .match(/query \w+|fragment \w+|\w+: "(?:DARK|RECAPTCHA)"/g)
  // The exact list also rules out the second page's query and its RECAPTCHA value; the check below
  // allows further matches, such as other fragments.
  expect(contents('first')).toEqual(['query getRules', 'DARK: "DARK"'])
  expect(contents('second')).toEqual(
    expect.arrayContaining(['query getEgsGameById', 'fragment EgsGameFields', 'RECAPTCHA: "RECAPTCHA"']),
  )
})
