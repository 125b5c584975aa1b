/** How long a write may be repeated: the server knows it by its identifier for ten minutes, and an attempt may take one. */
export const writeLifetime = 9 * 60_000
