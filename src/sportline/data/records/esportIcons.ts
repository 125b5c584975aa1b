/*
 * Chooses the icon for a region of e-sports from the icon value in its representation. A value
 * that passes `isKnownRegionFamily` is looked up in the frozen table, and any other gets the
 * gamepad.
 */
import { EsportIconName, ExtraIconName } from '@/ui-kit/enums'
import { isKnownRegionFamily, RegionFamily } from './RegionFamily'
import type { Region } from './types'

export const defaultEsportIcon = ExtraIconName.GAMEPAD

/**
 * The table is partial, so a family without an entry still compiles and its lookup gives
 * undefined. A discipline gets its icon by one more entry here; the function below needs no
 * change.
 */
export const esportDisciplineIcons: Readonly<Partial<Record<RegionFamily, EsportIconName>>> = Object.freeze({
  [RegionFamily.CALL_OF_DUTY]: EsportIconName.ESPORT_CALL_OF_DUTY,
  [RegionFamily.CSGO]: EsportIconName.ESPORT_CSGO,
  [RegionFamily.DOTA]: EsportIconName.ESPORT_DOTA,
  [RegionFamily.FIFA]: EsportIconName.ESPORT_FIFA,
  [RegionFamily.HEARTH_STONE]: EsportIconName.ESPORT_HEARTH_STONE,
  [RegionFamily.HEROES_OF_THE_STORM]: EsportIconName.ESPORT_HEROES_OF_THE_STORM,
  [RegionFamily.KING_OF_GLORY]: EsportIconName.ESPORT_KING_OF_GLORY,
  [RegionFamily.LEAGUE_OF_LEGENDS]: EsportIconName.ESPORT_LEAGUE_OF_LEGENDS,
  [RegionFamily.OVERWATCH]: EsportIconName.ESPORT_OVERWATCH,
  [RegionFamily.STARCRAFT_2]: EsportIconName.ESPORT_STARCRAFT_2,
  [RegionFamily.VALORANT]: EsportIconName.ESPORT_VALORANT,
  [RegionFamily.WARCRAFT_3]: EsportIconName.ESPORT_WARCRAFT_3,
  [RegionFamily.WORLD_OF_TANKS]: EsportIconName.ESPORT_WORLD_OF_TANKS,
  [RegionFamily.RAINBOW_SIX]: EsportIconName.ESPORT_RAINBOW_SIX,
  [RegionFamily.ROCKET_LEAGUE]: EsportIconName.ESPORT_ROCKET_LEAGUE,
  [RegionFamily.LOL_WILD_RIFT]: EsportIconName.ESPORT_LOL_WILD_RIFT,
  [RegionFamily.MOBILE_LEGENDS_BANG_BANG]: EsportIconName.ESPORT_MOBILE_LEGENDS_BANG_BANG,
  [RegionFamily.CROSSFIRE]: EsportIconName.ESPORT_CROSSFIRE,
  [RegionFamily.BRAWL_STARS]: EsportIconName.ESPORT_BRAWL_STARS,
  [RegionFamily.ARENA_OF_VALOR]: EsportIconName.ESPORT_ARENA_OF_VALOR,
  [RegionFamily.HALO]: EsportIconName.ESPORT_HALO,
  [RegionFamily.AOE2]: EsportIconName.ESPORT_AGE_OF_EMPIRES_2,
  [RegionFamily.AOE4]: EsportIconName.ESPORT_AGE_OF_EMPIRES_4,
})

/** No name for a country, nor for a known discipline without an icon of its own. */
export function getCyberSportIconProperties({ representation: { icon } }: Region): {
  /**
   * Callers have to cope with undefined, which means that no icon is to be named.
   */
  name: EsportIconName | typeof defaultEsportIcon | undefined
} {
  // The gamepad belongs to the unknown values only. `RegionFamily.DOTA` gives `ESPORT_DOTA`, while
  // a known family that is not in the table gives undefined. A fallback behind the lookup would
  // put the gamepad on countries as well.
  return { name: isKnownRegionFamily(icon) ? esportDisciplineIcons[icon] : defaultEsportIcon }
}
