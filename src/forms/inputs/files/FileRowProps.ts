import type { HintProps, InputBaseProps } from '../../core/inputBase'

/** A field that shows the name of one file. */
export interface FileRowProps extends Omit<InputBaseProps, 'value' | 'autocomplete'>, HintProps {
  fileName?: string | undefined
}
