import { detectFonts } from './detectFonts'
import {
  componentOf,
  FingerprintComponentKey as Key,
  FingerprintComponentValue as Value,
  type RawValue,
} from './FingerprintComponent'
import { readAudio, readCanvas, readWebgl } from './renderings'

/** Members that only some web views have. */
type FullNavigator = Navigator & { deviceMemory?: number; msMaxTouchPoints?: number }
type FullWindow = Window & { doNotTrack?: string }

const fullNavigator = (): FullNavigator => navigator
const fullWindow = (): FullWindow => window
const orNotAvailable = (value: RawValue): RawValue => [value || Value.NotAvailable]

function readPlugins(): RawValue {
  if (!navigator.plugins) return Value.NotAvailable
  const plugins = Array.from(navigator.plugins)
    .filter(Boolean)
    .map((plugin) => [
      plugin.name,
      plugin.description,
      Array.from(plugin)
        .filter((entry) => entry instanceof MimeType)
        .map(({ type, suffixes, description }) => [type, suffixes, description]),
    ])
  return plugins.length > 0 ? plugins : Value.NoData
}

function readFonts(): RawValue {
  const fonts = detectFonts()
  return fonts.length > 0 ? fonts : Value.NoData
}

function canCreateTouchEvent(): boolean {
  try {
    document.createEvent('TouchEvent')
    return true
  } catch {
    return false
  }
}

function readTouchSupport(): RawValue {
  const { maxTouchPoints, msMaxTouchPoints } = fullNavigator()
  return [maxTouchPoints ?? msMaxTouchPoints ?? 0, canCreateTouchEvent(), 'ontouchstart' in window]
}

export const createDefaultComponents = () => [
  componentOf(Key.Plugins, readPlugins),
  componentOf(Key.UserAgent, () => [navigator.userAgent]),
  componentOf(Key.Fonts, readFonts),
  componentOf(Key.Timezone, () => orNotAvailable(window.Intl?.DateTimeFormat?.().resolvedOptions().timeZone)),
  componentOf(Key.TimezoneOffset, () => [new Date().getTimezoneOffset()]),
  componentOf(Key.ScreenResolution, () => [screen.width, screen.height]),
  componentOf(Key.Canvas, readCanvas),
  componentOf(Key.WebglVendorAndRenderer, readWebgl),
  componentOf(Key.HardwareConcurrency, () => orNotAvailable(navigator.hardwareConcurrency)),
  componentOf(Key.Language, () => orNotAvailable(navigator.language)),
  componentOf(Key.ColorDepth, () => orNotAvailable(screen.colorDepth)),
  componentOf(Key.DeviceMemory, () => orNotAvailable(fullNavigator().deviceMemory)),
  componentOf(Key.PixelRatio, () => orNotAvailable(window.devicePixelRatio)),
  componentOf(Key.DoNotTrack, () => orNotAvailable(navigator.doNotTrack || fullWindow().doNotTrack)),
  componentOf(Key.TouchSupport, readTouchSupport),
  componentOf(Key.Audio, readAudio),
  componentOf(Key.Platform, () => orNotAvailable(navigator.platform)),
]
