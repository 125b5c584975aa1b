import { DateTime } from './DateTime'

type Instant = number | string | DateTime

const HOUR = 3_600_000
const DAY = 24 * HOUR

const toDateTime = (value: Instant) => (value instanceof DateTime ? value : new DateTime(value))

export class DateTimeInterval {
  readonly from: DateTime
  readonly to: DateTime

  constructor(from: Instant, to: Instant) {
    this.from = toDateTime(from)
    this.to = toDateTime(to)
  }

  toObject(): { from: number; to: number } {
    return { from: this.from.timestamp, to: this.to.timestamp }
  }

  static getNow(): number {
    return Date.now()
  }

  static fromNowPlusHours(hours = 1): DateTimeInterval {
    const now = DateTimeInterval.getNow()
    return new DateTimeInterval(now, now + hours * HOUR)
  }

  static today(): DateTimeInterval {
    return todayPlus(0)
  }

  static tomorrow(): DateTimeInterval {
    return todayPlus(DAY)
  }

  static afterTomorrow(): DateTimeInterval {
    return todayPlus(2 * DAY)
  }
}

/** Days of a fixed length: where daylight saving time begins or ends, the later days begin an hour off midnight. */
function todayPlus(distance: number): DateTimeInterval {
  const now = DateTimeInterval.getNow()
  return new DateTimeInterval(DateTime.roundToDayStart(now) + distance, DateTime.roundToDayEnd(now) + distance)
}
