import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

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

/** Completes the content security policy of the shell page. */
export function shellPage(): Plugin {
  let isServing = false
  return {
    name: 'shell-page',
    configResolved: ({ command }) => {
      isServing = command === 'serve'
    },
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
        }
        const content = Object.entries(sources).map(([name, values]) => `${name} ${values.join(' ')}`)
        return html.replace('%CONTENT_SECURITY_POLICY%', content.join('; '))
      },
    },
  }
}
