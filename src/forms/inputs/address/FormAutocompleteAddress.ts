/*
 * Turns the address autocomplete into a widget for the form.
 */
import { defineFormWidget } from '../../core/defineFormWidget'
import AutocompleteAddress from './AutocompleteAddress.vue'

export default defineFormWidget('FormAutocompleteAddress', AutocompleteAddress)
