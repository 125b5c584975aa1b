import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { minifySync, type Plugin } from 'vite'

/** Where the page may take its parts from. Frames and pictures come from partners, so only their scheme is held. */
const policy = {
  'default-src': ["'self'"],
  'script-src': ["'self'"],
  'style-src': ["'self'", 'https:'],
  'font-src': ["'self'", 'https:', 'data:'],
  'img-src': ["'self'", 'https:', 'data:', 'blob:'],
  'media-src': ["'self'", 'https:', 'blob:'],
  'connect-src': ["'self'", 'https:', 'wss:'],
  'frame-src': ["'self'", 'https:'],
  'object-src': ["'none'"],
  'base-uri': ["'none'"],
  'form-action': ["'self'", 'https:'],
}

/** Providers of the deployment, such as the captcha's, whose scripts may run in the page. */
function readScriptHosts(): string[] {
  const hosts = (process.env['SCRIPT_HOSTS'] ?? '').split(/\s+/).filter(Boolean)
  const wrong = hosts.find((host) => !/^https:\/\/[\w.-]+(?::\d+)?$/.test(host))
  if (wrong) {
    throw new Error(
      `SCRIPT_HOSTS names "${wrong}". Write hosts like https://captcha.example, with blanks between them.`,
    )
  }
  return hosts
}

const hashOf = (script: string) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`

/** The settings stay as they are written: whoever packages the product changes them. */
function minifyScripts(folder: string): void {
  for (const name of readdirSync(folder)) {
    if (name === 'config.js') continue
    const file = join(folder, name)
    // One of them must run in web views that are ten years old.
    const { code } = minifySync(name, readFileSync(file, 'utf8'), { module: false, compress: { target: 'es2015' } })
    writeFileSync(file, code)
  }
}

/** Completes the content security policy of the shell page, and shortens the scripts that stand beside the bundle. */
export function shellPage(): Plugin {
  let isServing = false
  let scripts = ''
  return {
    name: 'shell-page',
    configResolved: ({ command, root, build }) => {
      isServing = command === 'serve'
      scripts = resolve(root, build.outDir, 'scripts')
    },
    writeBundle: () => minifyScripts(scripts),
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const inline = [...html.matchAll(/<script(?: type="module")?>([\s\S]*?)<\/script>/g)].map(
          ([, script]) => script ?? '',
        )
        const sources: Record<string, string[]> = structuredClone(policy)
        sources['script-src']?.push(...inline.map(hashOf), ...readScriptHosts())
        if (isServing) {
          // The development server replaces styles in place and speaks over a socket of its own.
          sources['style-src']?.push("'unsafe-inline'")
          sources['connect-src']?.push('ws:', 'http:')
          // The local back end plays games and payment providers on ports of their own.
          for (const name of ['frame-src', 'form-action'])
            sources[name]?.push('http://localhost:*', 'http://127.0.0.1:*')
        }
        const content = Object.entries(sources).map(([name, values]) => `${name} ${values.join(' ')}`)
        return html.replace('%CONTENT_SECURITY_POLICY%', content.join('; '))
      },
    },
  }
}
