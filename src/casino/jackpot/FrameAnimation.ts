export interface FrameAnimationOptions {
  /** Milliseconds. */
  duration: number
  /** Turns the progress, from 0 to 1, into the fraction that is drawn. */
  timing: (progress: number) => number
  draw: (fraction: number) => void
}

/** Draws once for each frame of the display until its time is up. */
export class FrameAnimation {
  private animationId = 0

  constructor(private readonly options: FrameAnimationOptions) {}

  start(): void {
    if (this.animationId !== 0) return
    const { duration, timing, draw } = this.options
    const startedAt = performance.now()
    const drawFrame = (time: number) => {
      const progress = Math.min(Math.max((time - startedAt) / duration, 0), 1)
      // Asked for before drawing, so that whoever draws can stop the animation.
      this.animationId = progress < 1 ? requestAnimationFrame(drawFrame) : 0
      draw(timing(progress))
    }
    this.animationId = requestAnimationFrame(drawFrame)
  }

  stop(): void {
    cancelAnimationFrame(this.animationId)
    this.animationId = 0
  }
}
