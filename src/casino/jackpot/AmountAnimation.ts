import random from 'lodash-es/random'
import round from 'lodash-es/round'
import { FrameAnimation } from './FrameAnimation'
import { RandomIntervals } from './RandomIntervals'

export interface Bounds {
  min: number
  max: number
}

export interface AmountAnimatorProps {
  amount: number
  /** Of one cycle, in milliseconds. */
  duration: number
  /** The gap between two steps, in milliseconds. */
  timeRange: Bounds
  /** The growth in one second. */
  stepRange?: Bounds | undefined
  isInfinite?: boolean | undefined
}

export const jackpotAnimationDefaults = {
  duration: 15_000,
  timeRange: { min: 900, max: 900 },
  stepRange: { min: 0.01, max: 0.1 },
  isInfinite: true,
} as const

export function getNextAnimatedAmount(amount: number, { min, max }: Bounds, duration: number): number {
  return round(amount + (random(min, max) * duration) / 1000, 2)
}

interface AmountAnimationOptions {
  timeRange: Bounds
  duration: number
  values: { from: number; to: number }
  callback: (value: number, isFinished: boolean) => void
}

/** One climb in steps. The last step comes before the end, so the target itself is never shown. */
export class AmountAnimation {
  private readonly randomIntervals: RandomIntervals
  private currentValue: number
  private isFinished = false
  private animationFrame: FrameAnimation | undefined

  constructor(private readonly options: AmountAnimationOptions) {
    const { timeRange, duration, values } = options
    this.randomIntervals = new RandomIntervals(timeRange.min, timeRange.max, duration)
    this.currentValue = values.from
  }

  /** After a stop it climbs on from the value reached, over a whole cycle. */
  start(): void {
    const { duration, values, callback } = this.options
    const from = this.currentValue
    this.stop()
    this.animationFrame = new FrameAnimation({
      duration,
      timing: (progress) => {
        this.isFinished = progress === 1
        return this.randomIntervals.query(progress)
      },
      draw: (fraction) => {
        this.currentValue = fraction === 0 ? from : round(from + (values.to - from) * fraction, 2)
        callback(this.currentValue, this.isFinished)
      },
    })
    this.animationFrame.start()
  }

  stop(): void {
    this.animationFrame?.stop()
  }
}
