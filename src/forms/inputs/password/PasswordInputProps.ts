import type { HintProps, InputBaseProps } from '../../core/inputBase'

export interface PasswordInputProps extends InputBaseProps, Omit<HintProps, 'errorRight' | 'hintRight'> {
  /** Tells under the field how strong the password is. */
  useComplexity?: boolean | undefined
}
