/** "add add-photo" gives { ADD: 'add', ADD_PHOTO: 'add-photo' }. */
export const unpackMembers = (values: string): Record<string, string> =>
  Object.fromEntries(values.split(' ').map((value) => [value.toUpperCase().replaceAll('-', '_'), value]))

/** Each entry begins with one comma for each last part of the entry before that it does not have. */
export function unpackKeys(packed: string): string {
  let parts: string[] = []
  const keys = [...packed.matchAll(/(,+)([^,]*)/g)].map(([, dropped = '', rest = '']) => {
    parts = [...parts.slice(0, 1 - dropped.length || undefined), ...rest.split('_')]
    return parts.join('_').toUpperCase()
  })
  return keys.join(' ')
}
