import { chunk } from 'lodash-es'
import type { Stop } from './addresses'

/** Much of a visit is waiting, so several windows share the stops of a test. */
export const windowCount = 4

export const smallPhone = (login: string | undefined) => ({
  width: 320,
  isPlain: true,
  ...(login && { customer: login }),
})

/** The stops of one test, under its name. */
export const inLegs = (stops: readonly Stop[]) =>
  chunk(stops, 40).map((leg) => [`${leg[0]!.name} to ${leg.at(-1)!.name}`, leg] as const)
