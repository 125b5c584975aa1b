import type { SpinnerColor, VLoaderMargin, VSpinnerSize } from '../enums'

export interface VLoaderProps {
  size?: VSpinnerSize | undefined
  color?: SpinnerColor | undefined
  title?: string | undefined
  hint?: string | undefined
  margin?: VLoaderMargin | undefined
}

export interface DelayedLoaderProps extends VLoaderProps {
  /** Milliseconds that a wait may last without showing anything; the site's own setting when absent or 0. */
  delay?: number | undefined
}
