export interface MemoizeOptions {
  /** Calls with such an argument always run the function. */
  exceptWhen?: (argument: unknown, index: number) => boolean
  /** One cache for all objects on which the method is called, in place of one for each. */
  shared?: boolean
  /** Records are the same argument when their JSON is equal, not only when they are one object. */
  serialize?: boolean
}

/** One step in the tree of results; each argument leads one step further. */
class CacheNode {
  filled = false
  result: unknown
  private readonly values = new Map<unknown, CacheNode>()
  private readonly objects = new WeakMap<object, CacheNode>()
  // Apart from the plain values, or the array [1] and the string "[1]" would be one argument.
  private readonly records = new Map<string, CacheNode>()

  find(key: unknown, serialize: boolean): CacheNode | undefined {
    if (!isObject(key)) return this.values.get(key)
    return serialize && typeof key === 'object' ? this.records.get(JSON.stringify(key)) : this.objects.get(key)
  }

  reach(key: unknown, serialize: boolean): CacheNode {
    const found = this.find(key, serialize)
    if (found) return found
    const made = new CacheNode()
    if (!isObject(key)) this.values.set(key, made)
    else if (serialize && typeof key === 'object') this.records.set(JSON.stringify(key), made)
    else this.objects.set(key, made)
    return made
  }
}

function isObject(value: unknown): value is object {
  return (typeof value === 'object' && value !== null) || typeof value === 'function'
}

/**
 * Remembers every result for as long as the function lives, failed promises and absent results included; a call that
 * throws leaves nothing behind.
 */
export function memoize<This, Args extends unknown[], Result>(
  fn: (this: This, ...args: Args) => Result,
  { exceptWhen, shared = false, serialize = false }: MemoizeOptions = {},
): (this: This, ...args: Args) => Result {
  const root = new CacheNode()

  function memoized(this: This, ...args: Args): Result {
    let node = shared ? root : root.find(this, false)
    for (let index = 0; index < args.length; index++) {
      if (exceptWhen?.(args[index], index)) return fn.apply(this, args)
      node = node?.find(args[index], serialize)
    }
    if (node?.filled) return node.result as Result

    const result = fn.apply(this, args)
    node = shared ? root : root.reach(this, false)
    for (const argument of args) node = node.reach(argument, serialize)
    node.result = result
    node.filled = true
    return result
  }
  return Object.defineProperty(memoized, 'name', { value: `${fn.name}_memoized` })
}
