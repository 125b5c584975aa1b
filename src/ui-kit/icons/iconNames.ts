import { IconName } from '../enums'

const members: Readonly<Record<string, IconName>> = IconName
const values: ReadonlySet<unknown> = new Set(Object.values(IconName))

export function isIconNameValue(value: unknown): value is IconName {
  return values.has(value)
}

/** For icons that may be left out: nothing and the empty text pass as well. */
export function isOptionalIconNameValue(value: unknown): value is IconName | '' | null | undefined {
  return value == null || value === '' || isIconNameValue(value)
}

/** The icon of a family, such as the coin of a currency; nothing when the family has no such icon. */
export function getIconNameByPrefix({ prefix, name }: { prefix: string; name: string }): IconName | undefined {
  const key = `${prefix}_${name}`.toUpperCase()
  return Object.hasOwn(members, key) ? members[key] : undefined
}
