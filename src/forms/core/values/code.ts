/** One cell for each character of a code; a blank leaves its cell empty. */
export function padSmsCodeCells(code: ArrayLike<string | number | null | undefined>, size = 6): string[] {
  return Array.from({ length: size }, (_, index) => String(code[index] ?? '').trim())
}
