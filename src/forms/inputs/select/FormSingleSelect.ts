/*
 * Makes the single select a form widget, by the same mapping as `FormSelectWithSearch`.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import SingleSelect from './SingleSelect.vue'
import { useFormSelectProps } from './useFormSelectProps'

export default defineFormWidget('FormSingleSelect', SingleSelect, useFormSelectProps)
