/** Each point of the compass has a second name for those who think in screens. */
export const IconDirection = Object.freeze({
  NORTH: 'north',
  EAST: 'east',
  SOUTH: 'south',
  WEST: 'west',
  UP: 'north',
  RIGHT: 'east',
  DOWN: 'south',
  LEFT: 'west',
})
export type IconDirection = (typeof IconDirection)[keyof typeof IconDirection]
