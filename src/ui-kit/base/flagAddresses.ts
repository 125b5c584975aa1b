const files: Readonly<Record<string, string>> = import.meta.glob('../pictures/flags/*.svg', {
  eager: true,
  import: 'default',
  query: '?url&no-inline',
})

/** From a country's code in lower case to the address of its flag; "globe" stands for all others. */
export const flagAddresses: ReadonlyMap<string, string> = new Map(
  Object.entries(files).map(([path, address]) => [path.replace(/^.*\/(.*)\.svg$/, '$1'), address]),
)
