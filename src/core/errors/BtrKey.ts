const prefix = 'BTR_'

/** An error's message may be a translation key; it then begins with "BTR_". */
export const BtrKey = {
  isBtrKey: (message: string | undefined): message is string => message?.startsWith(prefix) ?? false,
  normalizeBtrKey: (message: string): string => message.slice(prefix.length),
}
