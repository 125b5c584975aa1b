type Folder = Readonly<Record<string, string>>

const withNames = (files: Folder): Folder =>
  Object.fromEntries(Object.entries(files).map(([path, address]) => [path.slice(path.lastIndexOf('/') + 1), address]))

// Addresses, not the drawings themselves: a page fetches only the pictures that it shows.
const folders = {
  product: withNames(
    import.meta.glob('../pictures/product/*', { eager: true, import: 'default', query: '?url&no-inline' }),
  ),
  general: withNames(
    import.meta.glob('../pictures/general/*', { eager: true, import: 'default', query: '?url&no-inline' }),
  ),
  mascot: withNames(
    import.meta.glob('../pictures/mascot/*', { eager: true, import: 'default', query: '?url&no-inline' }),
  ),
}

/** The address of a picture, named with or without its extension. A wrong name is a fault of the program. */
export function findPicture(folder: keyof typeof folders, name: string): string {
  const files = folders[folder]
  const address = files[name] ?? files[`${name}.svg`] ?? files[`${name}.png`]
  if (address !== undefined) return address
  throw Object.assign(new Error(`The kit has no ${folder} picture "${name}". Add the file or mend the name.`), {
    code: 'MODULE_NOT_FOUND',
  })
}
