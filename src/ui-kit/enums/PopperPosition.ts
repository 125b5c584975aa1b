/**
 * Lists the placements that the Popper library knows: auto and the four sides, each plain or with
 * a start or end alignment.
 */
export const PopperPosition = Object.freeze({
  AUTO: 'auto',
  AUTO_START: 'auto-start',
  AUTO_END: 'auto-end',
  TOP: 'top',
  BOTTOM: 'bottom',
  RIGHT: 'right',
  LEFT: 'left',
  TOP_START: 'top-start',
  TOP_END: 'top-end',
  BOTTOM_START: 'bottom-start',
  BOTTOM_END: 'bottom-end',
  RIGHT_START: 'right-start',
  RIGHT_END: 'right-end',
  LEFT_START: 'left-start',
  LEFT_END: 'left-end',
})
export type PopperPosition = (typeof PopperPosition)[keyof typeof PopperPosition]
