// Makes sure that the tools are installed before a command runs; with --browser, that a browser is there too.
import { execFileSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const oldestNode = [20, 19]
const root = fileURLToPath(new URL('..', import.meta.url))

function stop(message) {
  console.error(message)
  process.exit(1)
}

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < oldestNode[0] || (major === oldestNode[0] && minor < oldestNode[1])) {
  stop(`Node ${oldestNode.join('.')} or newer is needed, this is ${process.versions.node}. Install it and start again.`)
}

// File times mean nothing after a clone, so the lock file's own text tells whether it was installed.
const stamp = `${root}node_modules/.installed`
const wanted = createHash('sha256')
  .update(readFileSync(`${root}package-lock.json`))
  .digest('hex')
if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== wanted) {
  console.log('Installing what the project needs …')
  const npm = process.env.npm_execpath
  const options = ['ci', '--include=dev', '--no-fund', '--no-audit', '--loglevel=error']
  const { status } = npm
    ? spawnSync(process.execPath, [npm, ...options], { cwd: root, stdio: 'inherit' })
    : spawnSync('npm', options, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })
  if (status !== 0) stop('The installation failed; npm says why above. Mend it and start again.')
  writeFileSync(stamp, wanted)
}

if (process.argv.includes('--browser')) {
  const { findBrowser } = await import('./browser.mjs')
  if (!findBrowser() && !process.env.CHROMIUM) installBrowser()
  if (!findBrowser()) {
    stop('No browser for the tests was found. Install Chromium, or name its program in the setting CHROMIUM.')
  }
}

function installBrowser() {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return
  console.log('Installing a browser for the tests …')
  const options = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  try {
    execFileSync('apt-get', ['update', '-qq'], options)
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-dejavu-core'], options)
  } catch {
    // What is missing is said by the caller in one sentence.
  }
}
