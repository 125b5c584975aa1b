import { isString } from './plain'

type IconNames = Readonly<Record<string, string>>

let names: IconNames = {}
let values: ReadonlySet<unknown> = new Set()

/** The UI kit owns the names and hands them over at the start; until then no string is an icon's name. */
export function provideIconNames(iconNames: IconNames): void {
  names = iconNames
  values = new Set(Object.values(iconNames))
}

/** The icon of a family: prefix "coin" and name "rub" give the value of COIN_RUB. */
export function getIconNameByPrefix<IconName extends string = string>({
  name,
  prefix,
}: {
  name: string
  prefix: string
}): IconName | undefined {
  const key = `${prefix}_${name}`.toUpperCase()
  return Object.hasOwn(names, key) ? (names[key] as IconName) : undefined
}

export function isIconNameValue<IconName extends string = string>(value: unknown): value is IconName {
  return isString(value) && values.has(value)
}

export function isOptionalIconNameValue<IconName extends string = string>(
  value: unknown,
): value is IconName | '' | undefined {
  return value === '' || value === undefined || isIconNameValue(value)
}
