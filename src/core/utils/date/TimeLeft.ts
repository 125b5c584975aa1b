import { padZero } from './padZero'

export enum TimeUnitStep {
  Days,
  Hours,
  Minutes,
  Seconds,
}

/** Length in milliseconds, and how many of a unit make the next larger one. */
const units: Record<TimeUnitStep, readonly [length: number, cycle: number]> = {
  [TimeUnitStep.Days]: [86_400_000, Infinity],
  [TimeUnitStep.Hours]: [3_600_000, 24],
  [TimeUnitStep.Minutes]: [60_000, 60],
  [TimeUnitStep.Seconds]: [1000, 60],
}

/** One part of a remaining time, such as its minutes. */
export class TimeLeftUnit {
  constructor(
    readonly value: number,
    readonly now: number,
    readonly step: TimeUnitStep,
  ) {}

  static days(value: number, now: number): TimeLeftUnit {
    return new TimeLeftUnit(value, now, TimeUnitStep.Days)
  }

  static hours(value: number, now: number): TimeLeftUnit {
    return new TimeLeftUnit(value, now, TimeUnitStep.Hours)
  }

  static minutes(value: number, now: number): TimeLeftUnit {
    return new TimeLeftUnit(value, now, TimeUnitStep.Minutes)
  }

  static seconds(value: number, now: number): TimeLeftUnit {
    return new TimeLeftUnit(value, now, TimeUnitStep.Seconds)
  }

  /** Milliseconds until the target; 0 once it has passed, and while the present is not known. */
  get distance(): number {
    return this.now ? Math.max(this.value - this.now, 0) : 0
  }

  get timeLeft(): number {
    const [length, cycle] = units[this.step]
    return Math.floor((this.distance / length) % cycle)
  }

  /** Two digits; there is no room for more, so 150 days show as 99. */
  toPretty(): string {
    return padZero(Math.min(this.timeLeft, 99))
  }

  toString(): string {
    return this.toPretty()
  }

  valueOf(): number {
    return this.timeLeft
  }
}

export interface TimeLeftDisplayOptions {
  /** Seconds appear in the last `maxMinutes` minutes only; with false they always do. */
  displaySecondsOn?: { maxMinutes?: number | false | null }
}

export interface DisplayedTimeLeft {
  days: string
  hours: string
  minutes: string
  seconds?: string
}

export class TimeLeft {
  constructor(
    readonly value: number,
    readonly now: number = Date.now(),
  ) {}

  getTimeLeft(): { days: number; hours: number; minutes: number; seconds: number } {
    const { days, hours, minutes, seconds } = this.units
    return { days: days.timeLeft, hours: hours.timeLeft, minutes: minutes.timeLeft, seconds: seconds.timeLeft }
  }

  getDisplayedTimeLeft(options: TimeLeftDisplayOptions = { displaySecondsOn: { maxMinutes: 5 } }): DisplayedTimeLeft {
    const { days, hours, minutes, seconds } = this.units
    const maxMinutes = options.displaySecondsOn?.maxMinutes ?? false
    const showsSeconds =
      maxMinutes === false || (days.timeLeft === 0 && hours.timeLeft === 0 && minutes.timeLeft < maxMinutes)
    return {
      days: days.toPretty(),
      hours: hours.toPretty(),
      minutes: minutes.toPretty(),
      ...(showsSeconds && { seconds: seconds.toPretty() }),
    }
  }

  private get units() {
    const { value, now } = this
    return {
      days: TimeLeftUnit.days(value, now),
      hours: TimeLeftUnit.hours(value, now),
      minutes: TimeLeftUnit.minutes(value, now),
      seconds: TimeLeftUnit.seconds(value, now),
    }
  }
}
