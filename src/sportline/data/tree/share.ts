import { isObject } from '@/core/guards'
import { computed, type ComputedRef } from 'vue'

type Members = Record<string, unknown>

/** The record by whose id an element without a key is known, the most specific first. */
const subjects = ['sportEvent', 'league', 'region', 'sport']

function keyOf(item: unknown): unknown {
  if (!isObject(item)) return undefined
  const key = item['id'] ?? item['key']
  if (key !== undefined) return key
  for (const name of subjects) if (item[name]) return keyOf(item[name])
  return undefined
}

function shareList(held: unknown, next: unknown[]): unknown {
  const old: unknown[] = Array.isArray(held) ? held : []
  let isSame = old === held && old.length === next.length
  let byKey: Map<unknown, unknown> | undefined
  for (let index = 0; index < next.length; index += 1) {
    const key = keyOf(next[index])
    let counterpart = old[index]
    // Most lists keep their order, and need no map.
    if (key !== keyOf(counterpart)) counterpart = (byKey ??= new Map(old.map((item) => [keyOf(item), item]))).get(key)
    next[index] = share(counterpart, next[index])
    if (next[index] !== old[index]) isSame = false
  }
  return isSame ? held : Object.freeze(next)
}

function shareRecord(held: unknown, next: Members): unknown {
  const old: Members = isObject(held) && !Array.isArray(held) ? held : {}
  let isSame = old === held
  let size = 0
  for (const name in next) {
    const before = old[name]
    let member = next[name]
    if (isObject(member)) next[name] = member = share(before, member)
    if (member !== before || (before === undefined && !(name in old))) isSame = false
    size += 1
  }
  return isSame && size === Object.keys(old).length ? held : Object.freeze(next)
}

/**
 * Gives `next`, with every part that equals the held one replaced by the held one, so that one changed price redraws
 * one button. `next` must be freshly built plain data: it is changed in place, and its new parts are frozen. Parts that
 * are frozen already are taken as they are, which is why builders do not freeze.
 */
export function share<Value>(held: unknown, next: Value): Value {
  if (held === next || !isObject(next) || Object.isFrozen(next)) return next
  return (Array.isArray(next) ? shareList(held, next) : shareRecord(held, next as Members)) as Value
}

/** A derived tree or record whose unchanged parts stay the same objects from one build to the next. */
export function sharedComputed<Value>(build: () => Value): ComputedRef<Value> {
  return computed<Value>((held) => share(held, build()))
}
