export type ScorePair = readonly [host: string, guest: string]

/** "2:1" as its two sides; two empty texts for anything that is no score. */
export function splitScore(score: string | null | undefined, fallback = ':'): ScorePair {
  const [host, guest, ...more] = (score || fallback).split(':').filter(Boolean)
  return host && guest && more.length === 0 ? [host, guest] : ['', '']
}
