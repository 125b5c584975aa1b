/**
 * Object.fromEntries with the key type kept; a repeated key takes its last value.
 */
export function objectFromEntries<K extends PropertyKey, V>(pairs: Iterable<readonly [K, V]>): Record<K, V> {
  return Object.fromEntries(pairs) as Record<K, V>
}
