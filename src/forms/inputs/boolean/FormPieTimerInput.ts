/*
 * Makes the timer input a form widget, with no property mapping of its own.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import PieTimerInput from './PieTimerInput.vue'

export default defineFormWidget('FormPieTimerInput', PieTimerInput)
