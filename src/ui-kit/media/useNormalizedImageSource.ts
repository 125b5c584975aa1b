/*
 * Keeps the address of the file that suits the screen up to date for a component. WebP support is
 * shared by all callers: it starts as true and is corrected by a single probe, and a changed
 * answer makes each watcher choose again.
 */
import { shallowReadonly, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { toServerAddress } from '@/api/client'
import { chooseImageFile, type Duv2ImageSource } from './imageSource'

const samples = {
  lossy: 'UklGRiIAAABXRUJQVlA4IBYAAAAwAQCdASoBAAEADsD+JaQAA3AAAAAA',
  lossless: 'UklGRhoAAABXRUJQVlA4TA0AAAAvAAAAEAcQERGIiP4HAA==',
  alpha:
    'UklGRkoAAABXRUJQVlA4WAoAAAAQAAAAAAAAAAAAQUxQSAwAAAARBxAR/Q9ERP8DAABWUDggGAAAABQBAJ0BKgEAAQAAAP4AAA3AAP7mtQAAAA==',
}

// Nearly every web view can show WebP: waiting for the proof would delay each first picture.
const isWebpSupported = shallowRef(true)
/**
 * Kept at module level so that the samples are loaded once, at the first use, however many
 * pictures follow.
 */
let probe: Promise<void> | undefined

async function probeWebp(): Promise<void> {
  const loaded = await Promise.all(Object.values(samples).map(canLoad))
  // One sample that fails is enough to turn WebP off.
  isWebpSupported.value = loaded.every(Boolean)
}

function canLoad(sample: string): Promise<boolean> {
  return new Promise((resolve) => {
    const image = new Image()
    // A load that yields a picture without size counts as a failure.
    image.addEventListener('load', () => resolve(image.width > 0 && image.height > 0))
    image.addEventListener('error', () => resolve(false))
    image.src = `data:image/webp;base64,${sample}`
  })
}

/** The file of an image set that suits this screen; null while the set is empty. */
export function useNormalizedImageSource({
  imageSource,
}: {
  imageSource: MaybeRefOrGetter<Duv2ImageSource | null | undefined>
}) {
  probe ??= probeWebp()
  const normalizedSrc = shallowRef<string | null>(null)

  function normalizeSrc(): void {
    // The pixel ratio is not reactive: a change takes effect at the next run, which the returned
    // normalizeSrc lets the caller start.
    const options = { pixelRatio: window.devicePixelRatio, isWebpSupported: isWebpSupported.value }
    const file = chooseImageFile(toValue(imageSource) ?? {}, options)
    normalizedSrc.value = file && toServerAddress(file)
  }
  // Runs at once, so the address is set before the composable returns.
  watch([() => toValue(imageSource), isWebpSupported], normalizeSrc, { immediate: true, deep: 1 })

  return { normalizedSrc: shallowReadonly(normalizedSrc), normalizeSrc }
}
