/*
 * Makes the select with a search a form widget, with properties from `useFormSelectProps`.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import SelectWithSearch from './SelectWithSearch.vue'
import { useFormSelectProps } from './useFormSelectProps'

export default defineFormWidget('FormSelectWithSearch', SelectWithSearch, useFormSelectProps)
