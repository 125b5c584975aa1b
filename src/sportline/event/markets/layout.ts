/**
 * Decides from measured widths whether the markets list has room for two columns, and names the
 * layouts that can be asked for.
 */
export enum MarketsLayoutType {
  OneColumn = '1',
  TwoColumn = '2',
}

export interface LayoutRoom {
  documentWidth: number
  isPortrait: boolean
  holderWidth: number
  /** Of both columns together, as they were last drawn. */
  columnsWidth: number
}

const widestSmallScreen = 1250
const narrowestHolderOfTwo = 800

/**
 * A document of exactly 1250 pixels is too narrow, while a holder of exactly 800 can be enough.
 */
export function hasRoomForTwoColumns({ documentWidth, isPortrait, holderWidth, columnsWidth }: LayoutRoom): boolean {
  return documentWidth > widestSmallScreen && !isPortrait && holderWidth >= Math.max(columnsWidth, narrowestHolderOfTwo)
}
