declare global {
  interface Window {
    /** The web view's own file constructor, kept by the shell page before a plug-in replaces the global one. */
    FileNative?: new (...content: ConstructorParameters<typeof window.File>) => File
  }
}

export function toNamedFile(blob: Blob, name: string, type: string): File {
  if (window.FileNative) return new window.FileNative([blob], name, { type })
  const typed = blob.slice(0, blob.size, type)
  Object.defineProperties(typed, { name: { value: name }, lastModified: { value: Date.now() } })
  return typed as File
}

/** The name that a stranger's URL gives a file, safe to be joined to a folder. */
export function fileNameOf(address: string): string {
  const path = address.replace(/[?#].*$/s, '')
  let decoded = path
  try {
    decoded = decodeURIComponent(path)
  } catch {
    // A stray "%": the name stays as it is written.
  }
  const name = decoded
    .split(/[/\\]/)
    .at(-1)!
    // oxlint-disable-next-line no-control-regex
    .replace(/[\u0000-\u001f\u007f]/g, '')
    .replace(/^\.+/, '')
  return name || 'file'
}
