export const FileUtils = {
  extension(fileName: string): string {
    return /\.([^.]+)$/.exec(fileName)?.[1] ?? ''
  },

  download(address: string): void {
    const link = document.createElement('a')
    link.href = address
    link.download = address
    link.target = '_blank'
    document.body.append(link)
    link.click()
    link.remove()
  },

  isImage(fileName: string): boolean {
    return /\.(jpeg|jpg|gif|png)$/.test(fileName)
  },

  /** An image that was taken or drawn here, named by the time. */
  blobToFile(blob: Blob, name?: string): File {
    const lastModified = Date.now()
    const NativeFile = window.FileNative ?? window.File
    return new NativeFile([blob], name || `${lastModified}.png`, { lastModified, type: 'image/png' })
  },

  /** "/img/card@2x.png" is the file "card". */
  fileNameFromSrc(address: string): string {
    return address.slice(address.lastIndexOf('/') + 1).replace(/@[^]*/, '')
  },
}
