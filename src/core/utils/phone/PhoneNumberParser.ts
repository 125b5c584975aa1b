import { isObject, isString } from '@/core/guards'

/** What the parser reads of a country. */
export interface PhoneCountry {
  /** ISO 3166-1, two letters. */
  readonly code: string
  /** The calling code; countries can share one. */
  readonly phonePrefix?: number | null
}

/** A phone number as forms hold it. */
export interface PhoneValue {
  prefix: string
  suffix: string
}

export class ParsedPhone {
  static readonly countryCodeIso2Length = 2

  constructor(
    readonly countryCode: string | undefined,
    readonly prefix?: string,
    readonly suffix?: string,
  ) {}

  isValid(): boolean {
    return (
      isString(this.countryCode) &&
      this.countryCode.length === ParsedPhone.countryCodeIso2Length &&
      isString(this.prefix) &&
      isString(this.suffix)
    )
  }
}

/** Splits phone numbers into calling code and the rest by the list of countries. */
export class PhoneNumberParser {
  constructor(
    private readonly countriesData: readonly PhoneCountry[],
    private preferCountryCode: string,
  ) {}

  setPreferCountry(code: string): void {
    this.preferCountryCode = code
  }

  getPrefix(code: string): string | undefined {
    const prefix = this.countriesData.find((country) => country.code === code)?.phonePrefix
    return prefix ? String(prefix) : undefined
  }

  parsePhone(input: number | string): ParsedPhone {
    const number = PhoneNumberParser.normalizePhoneInput(input)
    const candidates = this.countriesData.filter(
      ({ phonePrefix }) => phonePrefix && number.startsWith(String(phonePrefix)),
    )
    const [first] = candidates
    if (!first) throw new Error(`unable to parse phone number: ${number}`)
    // Kazakhstan shares the calling code of Russia, where nearly all customers live.
    const country = candidates.find(({ code }) => code === 'RU') ?? first
    const prefix = String(first.phonePrefix)
    return new ParsedPhone(country.code, prefix, number.slice(prefix.length))
  }

  /** The phone that a form of the server begins with. Fails when there is a number that belongs to no country. */
  parsePhoneNumberByUIField({ defaultValue }: { defaultValue?: unknown }): ParsedPhone {
    const { prefix, suffix } = isObject(defaultValue) ? defaultValue : {}
    const number = isString(prefix) && isString(suffix) ? prefix + suffix : defaultValue
    if (isString(number) && number !== '') {
      const phone = this.parsePhone(number)
      if (phone.isValid()) return phone
    }
    return new ParsedPhone(
      this.preferCountryCode,
      isString(prefix) ? prefix : this.getPrefix(this.preferCountryCode),
      isString(suffix) ? suffix : undefined,
    )
  }

  getNormalizedPhoneValue({ prefix = '', suffix = '' }: ParsedPhone): PhoneValue {
    return { prefix, suffix }
  }

  static normalizePhoneInput(input: number | string): string {
    return String(input)
      .replace(/^\+/, '')
      .replace(/[\s()-]/g, '')
  }
}
