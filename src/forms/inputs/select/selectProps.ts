import type { HintProps } from '../../core/inputBase'

export interface SelectOption {
  value: string
  label: string
}

interface ChoiceProps {
  name?: string | undefined
  options?: readonly SelectOption[] | undefined
  /** Empty while nothing is chosen. */
  selectedValue?: string | undefined
  placeholder?: string | undefined
  disabled?: boolean | undefined
  /** The values are country codes; a list that can show flags does so. */
  isCountrySelector?: boolean | undefined
  /** For lists that drop down under their field; the phone's lists take the whole screen. */
  dropdownMinWidth?: number | undefined
}

/** A select with its label and the line under it. */
export interface SelectFieldProps extends ChoiceProps, HintProps {
  label?: string | undefined
  /** Has no effect: a form hides its selects itself. */
  hidden?: boolean | undefined
}

/** The bare control inside such a field. */
export interface SelectControlProps extends ChoiceProps {
  /** Of the element that takes the focus, for a label to point at. */
  id?: string | undefined
  selectedLabel?: string | undefined
  isEmpty?: boolean | undefined
  hasError?: boolean | undefined
  /** Leaves room for an icon on the left. */
  hasIconPrefix?: boolean | undefined
  ariaLabel?: string | undefined
  ariaDescribedby?: string | undefined
}
