/*
 * Works out how a carousel of lobby games is divided into slides. A column layout is picked from
 * the window width and the surroundings, and tilesPerRow turns it into a number of tiles. Entries
 * are then cut by a slide size, and when that size changes the active position is converted to the
 * new slides. Nothing here keeps state.
 */
import { isSquareGrid, type EgsLobbyGridType } from './gridLayout'

/** The columns inside one slide. */
export enum EgsLobbySwiperGridType {
  COLUMN_SQUARE = 'column-square',
  COLUMN_1 = 'column-1',
  COLUMN_2 = 'column-2',
  COLUMN_3 = 'column-3',
  COLUMN_4 = 'column-4',
  COLUMN_5 = 'column-5',
  COLUMN_6 = 'column-6',
  COLUMN_8 = 'column-8',
}

export enum EgsLobbySwiperPadding {
  PADDING_8 = '8',
}

export interface SwiperOptions {
  isSwiperAuto?: boolean | undefined
  /** Every slide is as wide as the carousel and holds several columns. */
  isSwiperBlock?: boolean | undefined
  rowsNumber?: number | undefined
}

export const tilesPerRow: Record<EgsLobbySwiperGridType, number> = {
  [EgsLobbySwiperGridType.COLUMN_SQUARE]: 2,
  [EgsLobbySwiperGridType.COLUMN_1]: 1,
  [EgsLobbySwiperGridType.COLUMN_2]: 2,
  [EgsLobbySwiperGridType.COLUMN_3]: 3,
  [EgsLobbySwiperGridType.COLUMN_4]: 4,
  [EgsLobbySwiperGridType.COLUMN_5]: 5,
  [EgsLobbySwiperGridType.COLUMN_6]: 6,
  [EgsLobbySwiperGridType.COLUMN_8]: 8,
}

interface SlideSurroundings {
  gridType: EgsLobbyGridType
  windowWidth: number
  isSwiperBlock?: boolean | undefined
  isModal?: boolean | undefined
}

export function calculateGridType({
  gridType,
  windowWidth,
  isSwiperBlock,
  isModal,
}: SlideSurroundings): EgsLobbySwiperGridType {
  if (!isSwiperBlock) return EgsLobbySwiperGridType.COLUMN_1
  if (isSquareGrid(gridType)) return EgsLobbySwiperGridType.COLUMN_SQUARE
  if (isModal) return EgsLobbySwiperGridType.COLUMN_3
  // Eight columns begin at exactly 1200, while the lower bounds are exclusive: 801 gives six
  // columns and 800 gives five.
  if (windowWidth >= 1200) return EgsLobbySwiperGridType.COLUMN_8
  if (windowWidth > 800) return EgsLobbySwiperGridType.COLUMN_6
  if (windowWidth > 600) return EgsLobbySwiperGridType.COLUMN_5
  if (windowWidth > 440) return EgsLobbySwiperGridType.COLUMN_4
  return windowWidth > 330 ? EgsLobbySwiperGridType.COLUMN_3 : EgsLobbySwiperGridType.COLUMN_2
}

/**
 * The last slide may be shorter: 7 entries with a size of 3 give slides of 3, 3 and 1. No entries
 * give no slides. The size must be positive.
 */
export function cutIntoSlides<Entry>(entries: readonly Entry[], size: number): Entry[][] {
  return Array.from({ length: Math.ceil(entries.length / size) }, (_, slide) =>
    entries.slice(slide * size, (slide + 1) * size),
  )
}

/** The slide that ends about where the active one ended before the slides changed their size. */
export function findSlideAfterResize(activeSlide: number, oldSize: number, newSize: number): number {
  // With slides of 6, active slide 1 ends after entry 12; with slides of 4 that is 12 / 4 - 1 =
  // slide 2.
  return Math.floor((oldSize * (activeSlide + 1)) / newSize) - 1
}
