// Starts the client with its local back end in one process and tells how to use them.
//   npm start -- --mishap slow            begins with something that goes wrong; "--mishap help" lists what can
//   npm start -- --mishap lost:doLogin    the same for one operation
//   npm start -- --language en            answers everybody in English
//   npm start -- --live 1000 --speed 10   so many live events, and a line that runs so many times as fast
//   npm start -- --port 3000
import { readFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { createLogger, createServer, runnerImport } from 'vite'

const options = {
  port: { type: 'string', default: '5173' },
  language: { type: 'string' },
  live: { type: 'string', default: '80' },
  speed: { type: 'string', default: '1' },
  mishap: { type: 'string', multiple: true, default: [] },
}

function stop(message) {
  console.error(message)
  process.exit(1)
}

function readOptions() {
  try {
    return parseArgs({ options }).values
  } catch (error) {
    return stop(
      `${error.message.split('.')[0]}. Known are ${Object.keys(options)
        .map((name) => `--${name}`)
        .join(', ')}.`,
    )
  }
}

const { port: wanted, language, live, speed, mishap: mishaps } = readOptions()
const port = Number(wanted)
if (!Number.isInteger(port) || port < 0 || port > 65_535) stop(`"${wanted}" is no port. Give a number up to 65535.`)
if (language && !['ru', 'en'].includes(language)) stop(`There are no texts in "${language}". Choose ru or en.`)
const line = { live: Number(live), speed: Number(speed) }
if (!/^\d+$/.test(live) || line.live > 1000) stop(`There cannot be "${live}" live events. Give a number up to 1000.`)
if (!(line.speed > 0 && line.speed <= 3600)) stop(`"${speed}" is no speed. Give a number above 0, up to 3600.`)

/** The client has a language of its own, for plural forms and for failures that leave no server to ask: Russian. */
async function buildInEnglish() {
  const { module } = await runnerImport('/src/core/errors/bootstrapTranslations.ts')
  const demoTexts = JSON.parse(readFileSync('backend/demo/texts.json', 'utf8'))
  const texts = Object.keys(module.getBootstrapTranslations()).map((key) => [key, demoTexts[key].en])
  return {
    'import.meta.env.VITE_LOCALE': JSON.stringify('en_US'),
    'import.meta.env.VITE_BUILT_IN_TEXTS': JSON.stringify(Object.fromEntries(texts)),
  }
}

// Quiet until it runs: what a person needs then is said below, in one piece.
const logger = createLogger('info', { allowClearScreen: false })
const { info } = logger
logger.info = () => {}

const server = await createServer({
  customLogger: logger,
  server: { port, strictPort: false },
  define: language === 'en' ? await buildInEnglish() : {},
})
const backend = await server.config.plugins
  .find(({ name }) => name === 'local-backend')
  .api.getBackend({ language, line })
for (const mishap of mishaps) {
  const [kind, operation] = mishap.split(':')
  const problem = backend.mishaps.addAsTold({ kind, ...(operation && { operation }) })
  if (problem) stop(problem)
}
await server.listen()
logger.info = info

const [address] = server.resolvedUrls.local
const isOther = port !== 0 && server.httpServer.address().port !== port
const customers = backend.world.customers.all.map(({ login, special }) => `  ${login}  ${special.en}`)
console.log(`
${isOther ? `Port ${port} is taken, so another one is used.\n` : ''}Open ${address}backend

That page opens the application in a phone-sized window, as a guest or as one of these (password Pass-1234):
${customers.join('\n')}

It also steers the line, settles bets, changes balances and makes things go wrong. Ctrl+C ends all of it.
`)
