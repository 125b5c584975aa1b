/*
 * Makes the currency field a form widget, with no mapping of properties given.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import CurrencyInputSelector from './CurrencyInputSelector.vue'

export default defineFormWidget('FormCurrencyInput', CurrencyInputSelector)
