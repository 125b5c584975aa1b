declare module 'virtual:icon-sprite' {
  /** Symbols for the page's icon sprite, as markup. */
  const symbols: string
  export default symbols
}
