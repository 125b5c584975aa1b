/**
 * Lists the three values of the HTML button's type attribute.
 */
export const ButtonType = Object.freeze({
  BUTTON: 'button',
  SUBMIT: 'submit',
  RESET: 'reset',
})
export type ButtonType = (typeof ButtonType)[keyof typeof ButtonType]
