import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { normalizePath, parseSync, type Plugin } from 'vite'

const unpacker = normalizePath(join(fileURLToPath(import.meta.url), '../unpack.ts'))

interface Node {
  type: string
  start: number
  end: number
}
interface Member {
  name: string
  value: string
}

/** The members of an object that consists of names and texts only. */
function readMembers(node: Node): Member[] | undefined {
  const { properties } = node as unknown as {
    properties: { key?: { name?: string }; value?: { value?: unknown } }[]
  }
  const members = properties.map(({ key, value }) => ({ name: key?.name, value: value?.value }))
  return members.every(({ name, value }) => name !== undefined && typeof value === 'string')
    ? (members as Member[])
    : undefined
}

function packMembers(members: readonly Member[]): string | undefined {
  const isPlain = ({ name, value }: Member) =>
    value.toUpperCase().replaceAll('-', '_') === name && !value.includes(' ') && value === value.toLowerCase()
  const plain = members.filter(isPlain).map(({ value }) => value)
  const others = members
    .filter((member) => !isPlain(member))
    .map(({ name, value }) => `${name}: ${JSON.stringify(value)}`)
  if (plain.length < 20) return undefined
  return `{ .../* @__PURE__ */ unpackMembers(${JSON.stringify(plain.join(' '))}), ${others.join(', ')} }`
}

export function packKeys(text: string): string {
  let before: string[] = []
  return text
    .trim()
    .split(/\s+/)
    .map((key) => {
      const parts = key.toLowerCase().split('_')
      // Something must be left to write, also of a key that ends with "_".
      const last = key.replace(/_+$/, '').split('_').length - 1
      const shared = parts.findIndex((part, place) => part !== before[place] || place === last)
      const dropped = before.length - shared
      before = parts
      return ','.repeat(dropped + 1) + parts.slice(shared).join('_')
    })
    .join('')
}

function pack(node: Node): string | undefined {
  if (node.type === 'ObjectExpression') {
    const members = readMembers(node)
    return members && packMembers(members)
  }
  if (node.type !== 'TemplateLiteral') return undefined
  const { quasis } = node as unknown as { quasis: { value: { cooked: string } }[] }
  const [text] = quasis
  const isListOfKeys = quasis.length === 1 && text && /^(?:\s*[A-Z\d_]+){200,}\s*$/.test(text.value.cooked)
  return isListOfKeys ? `/* @__PURE__ */ unpackKeys(${JSON.stringify(packKeys(text.value.cooked))})` : undefined
}

/** Writes long lists of names shorter, without a change for anybody who reads them. */
export function packNamesIn(file: string, code: string): string | undefined {
  const places: (Node & { packed: string })[] = []
  const visit = (value: unknown): void => {
    if (typeof value !== 'object' || value === null) return
    const node = value as Node
    const packed = pack(node)
    if (packed) places.push({ ...node, packed })
    else Object.values(value).forEach(visit)
  }
  visit(parseSync(file, code).program)
  if (places.length === 0) return undefined
  // From behind, so that the places in front stay where they are.
  let text = code
  for (const { start, end, packed } of places.reverse()) text = text.slice(0, start) + packed + text.slice(end)
  return `import { unpackKeys, unpackMembers } from ${JSON.stringify(unpacker)}\n${text}`
}

/**
 * The names of icons and pages and the keys of texts were a tenth of the first screen's compressed script. Most names
 * follow from the members that hold them, and neighbouring keys have much in common.
 */
export function packNames(): Plugin {
  return {
    name: 'pack-names',
    apply: 'build',
    enforce: 'pre',
    transform: {
      filter: { id: /\/src\/(?:core\/i18n\/keys|core\/routing\/routeNames|ui-kit\/enums\/\w+)\.ts$/ },
      handler: (code, id) => packNamesIn(id, code),
    },
  }
}
