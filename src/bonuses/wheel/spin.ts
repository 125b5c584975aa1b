/** All angles are in degrees, clockwise. */
export const startAngle = 135
const fullTurn = 360

const sectorSize = (prizeCount: number) => fullTurn / prizeCount

/** Where the prize with this index lies on the disc; 0 points to the left. */
export function prizeAngle(index: number, prizeCount: number): number {
  return index * sectorSize(prizeCount) - Math.floor(sectorSize(prizeCount) / 2)
}

/** The disc's rotation at the end of a spin: many turns, then some point of the reward's sector (counted from 1). */
export function drawRotation(rewardId: number, prizeCount: number, random: () => number): number {
  function between(least: number, most: number): number {
    const lowest = Math.ceil(least)
    return lowest + Math.floor(random() * (Math.floor(most) - lowest + 1))
  }
  const size = sectorSize(prizeCount)
  const stopAngle = startAngle + fullTurn - between((rewardId - 1) * size, rewardId * size - 1)
  return fullTurn * between(20, 30) + stopAngle
}

export const withoutWholeTurns = (rotation: number) => rotation % fullTurn

/** The sector that a disc with this computed transform has turned to. */
export function sectorOf(transform: string, prizeCount: number): number {
  const [a = 1, b = 0] = /\((.*)\)/.exec(transform)?.[1]?.split(',').map(Number) ?? []
  const angle = Math.round((Math.atan2(b, a) * 180) / Math.PI)
  return Math.floor(withoutWholeTurns(angle + fullTurn) / sectorSize(prizeCount))
}
