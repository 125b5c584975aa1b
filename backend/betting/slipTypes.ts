// The codes of bet types: "single", "e-3" for an express of three, "1_2/4" for one banker and two out of four.
import type { BetType } from '@/api'
import type { Text } from '../demo.ts'

export interface SlipType {
  readonly code: string
  readonly typeId: BetType
  readonly name: Text
  readonly shortName: string | null
  readonly systemSize?: number
}

export const smallestSystem = 3

const single: SlipType = { code: 'single', typeId: 'SINGLE', name: { ru: 'Ординар', en: 'Single' }, shortName: null }

export function isSystemCode(code: string | null | undefined): boolean {
  return sizeInCode(code) !== undefined
}

function sizeInCode(code: string | null | undefined): number | undefined {
  const size = /^\d+_(\d+)\/\d+$/.exec(code ?? '')?.[1]
  return size === undefined ? undefined : Number(size)
}

/** What can be made of so many runners, the bankers included. */
export function slipTypesFor(runners: number, bankers: number): SlipType[] {
  if (runners < 2) return [single]
  const others = runners - bankers
  const systems = Array.from({ length: Math.max(0, others - 2) }, (_, index): SlipType => {
    const size = index + 2
    return {
      code: `${bankers}_${size}/${others}`,
      typeId: 'SYSTEM',
      name: { ru: `Система ${size} из ${others}`, en: `System ${size} of ${others}` },
      shortName: `${size}/${others}`,
      systemSize: size,
    }
  })
  const name = { ru: 'Экспресс', en: 'Accumulator' }
  return [single, { code: `e-${runners}`, typeId: 'EXPRESS', name, shortName: null }, ...systems]
}

/** The offered type that comes closest to the code: the slip's numbers lag behind when a runner comes or goes. */
export function chooseSlipType(offered: readonly SlipType[], code: string | null | undefined): SlipType {
  const size = Math.max(2, sizeInCode(code) ?? 0)
  const systems = offered.filter(({ systemSize }) => isSystemCode(code) && systemSize && systemSize <= size)
  return systems.at(-1) ?? offered.find(({ typeId }) => typeId === 'EXPRESS') ?? single
}
