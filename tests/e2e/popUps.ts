import { onTestFinished, vi } from 'vitest'
import type { useApp } from './app'

/** A pop-up comes by the clock and takes the next tap, so it would catch journeys on a slow machine. */
export function postponePopUps(app: ReturnType<typeof useApp>, modalsShowTimeout = 3_600_000): void {
  const { demo } = app.backend.world
  vi.spyOn(demo, 'said').mockRestore()
  const said = demo.said.bind(demo)
  const spy = vi.spyOn(demo, 'said').mockImplementation((name, language) => {
    const content = said<{ fastTrack: object }>(name, language)
    return name === 'site-config' ? { ...content, fastTrack: { ...content.fastTrack, modalsShowTimeout } } : content
  })
  onTestFinished(() => spy.mockRestore())
}
