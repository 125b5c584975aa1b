interface StringifyOptions<Default> {
  replacer?: (key: string, value: unknown) => unknown
  /** For values with circular references; the replacer is then not used. */
  circular?: boolean
  circularPlaceholder?: string
  defaultValue?: Default
}

let silent = false

function warn(text: string, failure: unknown): void {
  if (!silent) console.warn(text, failure)
}

/** JSON that never throws: what cannot be read or written gives the default value, or null. */
export const JsonUtils = {
  /** Silent: failures leave no warning on the console. */
  configure(options: { silent?: boolean }): void {
    silent = options.silent ?? silent
  },

  /** The caller vouches for the type; values from outside are checked by guards. */
  parse<Value = unknown, Default = null>(
    text: string,
    { defaultValue }: { defaultValue?: Default } = {},
  ): Value | Default {
    try {
      return JSON.parse(text) as Value
    } catch (failure) {
      warn('Error parsing JSON:', failure)
      return defaultValue ?? (null as Default)
    }
  },

  stringify<Default = null>(value: unknown, options: StringifyOptions<Default> = {}): string | Default {
    const { replacer, circular, defaultValue } = options
    try {
      const text = circular ? JsonUtils.stringifyCircular(value, options) : JSON.stringify(value, replacer)
      // For functions and undefined `JSON.stringify` gives undefined, which its type does not say.
      if (typeof text === 'string') return text
    } catch (failure) {
      warn('Error stringify JSON:', failure)
    }
    return defaultValue ?? (null as Default)
  },

  /** An object met a second time is left out, also where there is no circular reference. */
  stringifyCircular(value: unknown, { circularPlaceholder }: { circularPlaceholder?: string } = {}): string {
    const met = new WeakSet<object>()
    return JSON.stringify(value, (_key, part: unknown) => {
      if (typeof part !== 'object' || part === null) return part
      if (met.has(part)) return circularPlaceholder || null
      met.add(part)
      return part
    })
  },
}
