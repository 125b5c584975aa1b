import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export type Language = 'ru' | 'en'
export interface Text {
  readonly ru: string
  readonly en: string
}

export const backendFolder = dirname(fileURLToPath(import.meta.url))
export const demoFolder = join(backendFolder, 'demo')
const units = { m: 60_000, h: 3_600_000, d: 86_400_000 }

/**
 * The demonstration data; demo/README.md tells how its files are written.
 * A file is read when somebody first asks for it, so the start does not wait for the large ones.
 */
export class Demo {
  private readonly files = new Map<string, unknown>()

  constructor(private readonly startedAt: number) {}

  /** A file as it stands, its times worked out; whoever changes anything works on a copy. */
  file<Content>(name: string): Content {
    return this.once(name, () => {
      const content: unknown = JSON.parse(readFileSync(join(demoFolder, `${name}.json`), 'utf8'))
      return settleTimes(content, this.startedAt)
    })
  }

  /** The same file with its texts in one language and its pictures ready to be sent. */
  said<Content>(name: string, language: Language): Content {
    return this.once(`${name} ${language}`, () => say(this.file(name), language))
  }

  private once<Content>(key: string, read: () => unknown): Content {
    if (!this.files.has(key)) this.files.set(key, read())
    return this.files.get(key) as Content
  }
}

/** Turns "now-3h" into a time stamp, once: later the moment stays where it is while the clock goes on. */
function settleTimes(value: unknown, startedAt: number): unknown {
  if (typeof value === 'string') {
    const [isTime, sign, amount, unit] = /^now(?:([+-])(\d+)([mhd]))?$/.exec(value) ?? []
    if (isTime === undefined) return value
    return unit ? startedAt + Number(`${sign}${amount}`) * units[unit as keyof typeof units] : startedAt
  }
  if (Array.isArray(value)) return Object.freeze(value.map((item) => settleTimes(item, startedAt)))
  return isRecord(value) ? mapRecord(value, (member) => settleTimes(member, startedAt)) : value
}

/** Chooses the language of every text, leaves out what is switched off, and gives pictures their addresses. */
export function say<Content>(value: unknown, language: Language): Content {
  return translate(value) as Content

  function translate(part: unknown): unknown {
    if (Array.isArray(part)) {
      return Object.freeze(part.filter((item) => !isRecord(item) || item['off'] !== true).map(translate))
    }
    if (!isRecord(part)) return part
    if (isText(part)) return part[language]
    return isPicture(part) ? new Picture(part, language) : mapRecord(part, translate)
  }
}

export function isText(value: unknown): value is Text {
  return isRecord(value) && 'ru' in value && 'en' in value && Object.keys(value).length === 2
}

interface PictureRecipe {
  picture?: string
  tile?: readonly [string, string]
  icon?: string
  text?: string | Text
}
const pictureMembers = new Set(['picture', 'tile', 'icon', 'text'])

function isPicture(value: Record<string, unknown>): value is PictureRecipe & Record<string, unknown> {
  const names = Object.keys(value)
  const isComplete = (value['picture'] ?? value['tile'] ?? value['icon']) != null
  return isComplete && !isRecord(value['picture']) && names.every((name) => pictureMembers.has(name))
}

/** A picture to send: a record where the answer wants one, its plain address where it wants a text. */
export class Picture {
  readonly src: string
  readonly x1: string
  readonly x2: string
  readonly x3: string
  readonly x1webp = null
  readonly x2webp = null
  readonly x3webp = null

  constructor({ picture, tile, icon, text }: PictureRecipe, language: Language) {
    const words = isText(text) ? text[language] : text
    const query = new URLSearchParams({
      ...(tile && { from: tile[0], to: tile[1] }),
      ...(icon && { icon }),
      ...(words && { text: words }),
    })
    this.src = `/pictures/${picture ?? `tile?${query.toString()}`}`
    this.x1 = this.src
    this.x2 = this.src
    this.x3 = this.src
  }

  toJSON(): string {
    return this.src
  }
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype
}

function mapRecord(value: Record<string, unknown>, change: (member: unknown) => unknown): unknown {
  return Object.freeze(Object.fromEntries(Object.entries(value).map(([name, member]) => [name, change(member)])))
}
