/** One picture in files for several pixel ratios. */
export interface Duv2ImageSource {
  /** For every ratio without a file of its own. */
  src?: string | null | undefined
  x1?: string | null | undefined
  x2?: string | null | undefined
  x3?: string | null | undefined
  x1webp?: string | null | undefined
  x2webp?: string | null | undefined
  x3webp?: string | null | undefined
}

/** A zoomed-out page has a ratio below 1 and takes the files for 1. */
export function chooseImageFile(
  files: Duv2ImageSource,
  { pixelRatio, isWebpSupported }: { pixelRatio: number; isWebpSupported: boolean },
): string | null {
  const ratio = Math.min(3, Math.max(1, Math.floor(pixelRatio || 1))) as 1 | 2 | 3
  return (isWebpSupported && files[`x${ratio}webp`]) || files[`x${ratio}`] || files.src || null
}
