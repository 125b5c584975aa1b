/** Values of the names that stand in braces in a translation. */
export type TextParameters = Readonly<Record<string, string | number>>

/** Names in braces that are no parameters stay as they are, and so does every character of a value. */
export function fillParameters(text: string, parameters: TextParameters): string {
  return Object.entries(parameters).reduce(
    (filled, [name, value]) => filled.split(`{${name}}`).join(String(value)),
    text,
  )
}
