/*
 * Makes the password field a form widget, with its properties taken from `useFormPasswordProps`.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import PasswordInput from './PasswordInput.vue'
import { useFormPasswordProps } from './useFormPasswordProps'

export default defineFormWidget('FormPassword', PasswordInput, useFormPasswordProps)
