import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content } from '../area.ts'
import { demoFolder, type Language } from '../demo.ts'
import { escapeHtml } from '../outside.ts'
import type { Artwork } from './catalogue.ts'

/** The lobby writes no name under a tile, so the pictures carry it. The icon is x, y and size; the name x, y and font size. */
const shapes = {
  portrait: { width: 300, height: 448, icon: [70, 100, 160], name: [150, 335, 34] },
  square: { width: 400, height: 400, icon: [115, 60, 170], name: [200, 310, 50] },
  jackpot: { width: 640, height: 321, icon: [50, 50, 160], name: [420, 135, 46] },
  logo: { width: 320, height: 132, icon: [16, 36, 60], name: [198, 66, 30] },
  plain: { width: 400, height: 400, icon: [135, 95, 130], name: undefined },
} as const
export type Shape = keyof typeof shapes

const lettersInLine = 13

export const isShape = (text: string): text is Shape => Object.hasOwn(shapes, text)

export function posterOf(kind: 'games' | 'groups', id: string, shape: Shape, language: Language) {
  const src = `/posters/${kind}/${id}/${shape}?language=${language}`
  return { src, x1: src, x2: src, x3: src, x1webp: null, x2webp: null, x3webp: null }
}

export const readIcon = (name: string) => readFileSync(join(demoFolder, 'icons', `${name}.svg`), 'utf8')

function breakIntoLines(name: string): string[] {
  const lines: string[] = []
  for (const word of name.split(' ')) {
    const last = lines.at(-1)
    if (last && last.length + word.length < lettersInLine) lines.splice(-1, 1, `${last} ${word}`)
    else lines.push(word)
  }
  return lines
}

function writeName(name: string, [x, y, size]: readonly [number, number, number]): string {
  return breakIntoLines(name)
    .map((line, index, { length }) => {
      const top = y + (index - (length - 1) / 2 + 0.3) * size * 1.1
      return `<text x="${x}" y="${top}" font-size="${size}">${escapeHtml(line)}</text>`
    })
    .join('')
}

export function drawPoster({ tile, icon }: Artwork, name: string, shape: Shape): Content {
  const { width, height, ...places } = shapes[shape]
  const [x, y, size] = places.icon
  return new Content(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" color="#fff">
<linearGradient id="tile" x2="0" y2="1"><stop stop-color="${tile[0]}"/><stop offset="1" stop-color="${tile[1]}"/></linearGradient>
<rect width="${width}" height="${height}" fill="url(#tile)"/>
<circle cx="${x + size / 2}" cy="${y + size / 2}" r="${size * 0.68}" fill="#fff" opacity="0.08"/>
<svg x="${x}" y="${y}" width="${size}" height="${size}">${readIcon(icon)}</svg>
<g fill="#fff" font-family="Roboto, sans-serif" font-weight="bold" text-anchor="middle">${places.name ? writeName(name, places.name) : ''}</g>
</svg>`,
  )
}
