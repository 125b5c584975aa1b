export enum FingerprintComponentKey {
  Plugins = 'plugins',
  Fonts = 'fonts',
  UserAgent = 'userAgent',
  ScreenResolution = 'screenResolution',
  Timezone = 'timezone',
  TimezoneOffset = 'timezoneOffset',
  Language = 'language',
  ColorDepth = 'colorDepth',
  DeviceMemory = 'deviceMemory',
  PixelRatio = 'pixelRatio',
  HardwareConcurrency = 'hardwareConcurrency',
  Platform = 'platform',
  DoNotTrack = 'doNotTrack',
  WebglVendorAndRenderer = 'webglVendorAndRenderer',
  TouchSupport = 'touchSupport',
  Canvas = 'canvas',
  Audio = 'audio',
  EnumerateDevices = 'enumerateDevices',
}

/** What stands in place of a property that could not be read. */
export enum FingerprintComponentValue {
  NotAvailable = 'NotAvailable',
  NoData = 'NoData',
  Error = 'Error',
  Timeout = 'TimeoutDFB',
  Applicable = 'Applicable',
  NotApplicable = 'NotApplicable',
}

export type RawValue = string | number | boolean | null | undefined | RawValue[]

export interface ComponentResult {
  key: FingerprintComponentKey
  value: string
}

export type FingerprintComponentClass = new () => FingerprintComponent

/** Reads one property of the web view. */
export abstract class FingerprintComponent {
  constructor(readonly key: FingerprintComponentKey) {}

  result(value?: RawValue): Promise<ComponentResult> {
    return Promise.resolve({ key: this.key, value: toText(value) })
  }

  abstract getComponentResult(): Promise<ComponentResult>
}

function toText(value: RawValue): string {
  if (Array.isArray(value)) return (value as unknown[]).flat(6).join('~~~')
  return String(value ?? FingerprintComponentValue.NoData)
}

export function componentOf(
  key: FingerprintComponentKey,
  read: () => RawValue | Promise<RawValue>,
): FingerprintComponentClass {
  return class extends FingerprintComponent {
    constructor() {
      super(key)
    }

    async getComponentResult() {
      return this.result(await read())
    }
  }
}
