/*
 * Makes the password field with a checklist a form widget, by the same mapping as `FormPassword`.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import PasswordValidatorInput from './PasswordValidatorInput.vue'
import { useFormPasswordProps } from './useFormPasswordProps'

export default defineFormWidget('FormPasswordValidator', PasswordValidatorInput, useFormPasswordProps)
