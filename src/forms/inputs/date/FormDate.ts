/*
 * Makes the masked date input a form widget named FormDate.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import DateMaskInput from './DateMaskInput.vue'

export default defineFormWidget('FormDate', DateMaskInput)
