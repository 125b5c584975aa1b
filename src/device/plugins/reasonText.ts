/** Plug-ins fail with a string, with an object of `code` and `message`, or with an error. */
export function reasonText(reason: unknown): string {
  if (typeof reason === 'string') return reason
  if (typeof reason === 'object' && reason !== null) {
    const { code, message } = reason as { code?: unknown; message?: unknown }
    if (typeof message === 'string' && message) return message
    if (typeof code === 'string' || typeof code === 'number') return String(code)
  }
  return String(reason)
}
