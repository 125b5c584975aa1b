/*
 * Gives the addresses of the casino's pictures and draws them as SVG. Each shape fixes the size
 * and the places of drawing and name; a poster is a two-coloured ground, a drawing read from disk
 * and the name broken into lines.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Content } from '../area.ts'
import { demoFolder, type Language } from '../demo.ts'
import { drawGround } from '../ground.ts'
import { escapeHtml } from '../outside.ts'
import type { Artwork } from './catalogue.ts'

/** The lobby writes no name under a tile, so the pictures carry it. The drawing is x, y and size; the name x, y and font size. */
const shapes = {
  portrait: { width: 300, height: 448, drawing: [35, 50, 230], name: [150, 350, 34] },
  square: { width: 400, height: 400, drawing: [80, 20, 240], name: [200, 320, 50] },
  jackpot: { width: 640, height: 321, drawing: [20, 30, 210], name: [430, 135, 46] },
  logo: { width: 320, height: 132, drawing: [6, 20, 92], name: [209, 66, 27] },
  plain: { width: 400, height: 400, drawing: [110, 80, 180], name: undefined },
} as const
export type Shape = keyof typeof shapes

const lettersInLine = 13
/** More would run out of the picture. */
const mostLines = 4

/**
 * Checks own keys only, so "toString" is no shape.
 */
export const isShape = (text: string): text is Shape => Object.hasOwn(shapes, text)

export function posterOf(kind: 'games' | 'groups', id: string, shape: Shape, language: Language) {
  // One address serves all densities, as an SVG scales without loss.
  const src = `/posters/${kind}/${id}/${shape}?language=${language}`
  return { src, x1: src, x2: src, x3: src, x1webp: null, x2webp: null, x3webp: null }
}

export const readDrawing = ({ picture }: Artwork) => readFileSync(join(demoFolder, 'pictures', picture), 'utf8')

function breakIntoLines(name: string): string[] {
  const lines: string[] = []
  for (const word of name.split(' ')) {
    const last = lines.at(-1)
    // Counts the space too: "Book of" and "Magic" have 7 + 5 = 12 letters and make a full line of
    // 13. A longer single word keeps a line to itself.
    if (last && last.length + word.length < lettersInLine) lines.splice(-1, 1, `${last} ${word}`)
    else lines.push(word)
  }
  // Five lines or more become four, the fourth ending in "…".
  return lines.length > mostLines ? [...lines.slice(0, mostLines - 1), `${lines[mostLines - 1]}…`] : lines
}

function writeName(name: string, [x, y, size]: readonly [number, number, number]): string {
  return breakIntoLines(name)
    .map((line, index, { length }) => {
      // Centres the block around y; the 0.3 lowers the baseline, since text stands on it. Two
      // lines of size 50 at y 320 land at about 309 and 364.
      const top = y + (index - (length - 1) / 2 + 0.3) * size * 1.1
      return `<text x="${x}" y="${top}" font-size="${size}">${escapeHtml(line)}</text>`
    })
    .join('')
}

export function drawPoster(artwork: Artwork, name: string, shape: Shape): Content {
  const { width, height, ...places } = shapes[shape]
  // The plain shape has a drawing but no name place, so its text group stays empty.
  const [x, y, size] = places.drawing
  return new Content(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
${drawGround(artwork.tile, width, height)}
<svg x="${x}" y="${y}" width="${size}" height="${size}">${readDrawing(artwork)}</svg>
<g fill="#fff" font-family="Roboto, sans-serif" font-weight="bold" text-anchor="middle">${places.name ? writeName(name, places.name) : ''}</g>
</svg>`,
  )
}
