/*
 * Serves pictures from the demonstration folder and draws substitute tiles as SVG. Both paths
 * check the text of the request against a strict pattern before it becomes part of a file path or
 * of the markup. A file that cannot be read does not fail the request: a picture turns into a 404
 * answer, a tile is drawn without its icon.
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Content, type Area } from '../area.ts'
import { demoFolder } from '../demo.ts'
import { drawGround } from '../ground.ts'

const types: Readonly<Record<string, string>> = { svg: 'image/svg+xml', png: 'image/png' }

export default {
  routes: {
    'GET /pictures/tile': ({ query }) => drawTile(query),
    'GET /pictures/:name': ({ params }) => readPicture(params['name'] ?? ''),
    'GET /pictures/:theme/:name': ({ params }) => readPicture(`${params['theme']}/${params['name']}`),
  },
} satisfies Area

async function readPicture(path: string): Promise<Content> {
  // Accepts a name with one dot, optionally under dark/ or light/: "dark/slots.png" gives "png".
  // Further slashes or dots do not match, so a path cannot climb out of the folder; without a
  // match there is no type and nothing is read.
  const [, ending = ''] = /^(?:(?:dark|light)\/)?[\w-]+\.(\w+)$/.exec(path) ?? []
  const type = types[ending]
  const picture = type && (await readFile(join(demoFolder, 'pictures', path)).catch(() => undefined))
  return type && picture ? new Content(type, picture) : new Content('text/plain', 'There is no such picture.', 404)
}

/** A plain picture for what has none of its own: two colours, an icon and a word. */
async function drawTile(query: URLSearchParams): Promise<Content> {
  // Six hexadecimal digits after # or nothing, since the value goes into the markup. The ground is
  // drawn only if both colours pass.
  const colour = (name: string) => /^#[\dA-F]{6}$/i.exec(query.get(name) ?? '')?.[0]
  const [upper, lower] = [colour('from'), colour('to')]
  const icon = /^[\w-]+$/.exec(query.get('icon') ?? '')?.[0]
  const drawing = icon && (await readFile(join(demoFolder, 'icons', `${icon}.svg`), 'utf8').catch(() => ''))
  // Escapes what could open a tag or an entity: "<" becomes "&#60;".
  const text = (query.get('text') ?? '').replace(/[<>&]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  // The icon is 160 high. Alone it spans 120 to 280, the middle of 400; with text it moves up to
  // 80 to 240 and leaves room for the word at 320.
  const iconTop = text ? 80 : 120
  return new Content(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400" preserveAspectRatio="xMidYMid slice" color="#fff">
${upper && lower ? drawGround([upper, lower], 400, 400) : ''}
${drawing ? drawing.replace('<svg ', `<svg x="120" y="${iconTop}" width="160" height="160" `) : ''}
<text x="200" y="${drawing ? 320 : 225}" fill="#fff" font-family="Roboto, sans-serif" font-weight="bold" font-size="64" text-anchor="middle">${text}</text>
</svg>`,
  )
}
