import { noop, Timer } from '@/core/async'
import { ServerTime } from '@/core/utils/date'
import { useWhileShown } from '@/core/utils/dom'
import { reactive, readonly, type Ref } from 'vue'
import { drawRotation, sectorOf, startAngle, withoutWholeTurns } from './spin'

export const spinDuration = 8_000
const nextSpinDelay = 86_400_000

const atRest = () => ({
  rotation: startAngle,
  isSpinning: false,
  isPointerTilted: false,
  /** The pointer's animation is off for a moment, which is how it is made to play again. */
  isPointerHeld: false,
  /** 0 while the spin is still to be had. */
  nextSpinTime: 0,
})

/** The one spin of a visit: the disc's rotation, and the pointer that ticks at each sector. */
export function useWheelSpin(
  disc: Readonly<Ref<HTMLElement | null>>,
  getWheel: () => { rewardId: number; prizeCount: number },
) {
  const wheel = reactive(atRest())
  let lastSector = 0
  let frame = 0
  let endTimer = 0

  function followDisc() {
    if (!disc.value) return
    const sector = sectorOf(getComputedStyle(disc.value).transform, getWheel().prizeCount)
    if (sector !== lastSector) {
      lastSector = sector
      wheel.isPointerHeld = true
      Timer.setTimeout(() => (wheel.isPointerHeld = false), 10)
    }
    frame = requestAnimationFrame(followDisc)
  }

  function spin() {
    if (wheel.nextSpinTime) return
    const { rewardId, prizeCount } = getWheel()
    wheel.nextSpinTime = ServerTime.now() + nextSpinDelay
    wheel.isSpinning = true
    wheel.isPointerTilted = true
    wheel.rotation = drawRotation(rewardId, prizeCount, Math.random)
    followDisc()
    // A transition that is switched off, or hidden, never reports its end.
    endTimer = Timer.setTimeout(endSpin, spinDuration + 100)
  }

  function stopWatching() {
    cancelAnimationFrame(frame)
    Timer.clearTimeout(endTimer)
  }

  /** The transition goes in the same drawing as the whole turns, so nothing moves. */
  function endSpin() {
    stopWatching()
    wheel.rotation = withoutWholeTurns(wheel.rotation)
    wheel.isSpinning = false
    Timer.setTimeout(() => (wheel.isPointerTilted = false), 5)
  }

  useWhileShown(noop, () => {
    stopWatching()
    Object.assign(wheel, atRest())
  })

  return { wheel: readonly(wheel), spin, endSpin }
}
