/*
 * Maps widget names to the components that draw them, and lists the widgets that take files.
 * Several names may share a component, as the plain text, phone suffix and Fio widgets do. Common
 * inputs are imported directly and can be drawn at once, while the file widgets, the country phone
 * input and the pie timer are loaded on first use. The map has string keys, so any name may be
 * looked up and an unlisted one gives undefined. A new file widget belongs in both collections.
 */
import { defineAsyncComponent, type Component } from 'vue'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import FormAutocompleteAddress from '../inputs/address/FormAutocompleteAddress'
import FormCheckbox from '../inputs/boolean/FormCheckbox.vue'
import FormSwitch from '../inputs/boolean/FormSwitch.vue'
import FormCaptcha from '../inputs/captcha/FormCaptcha.vue'
import FormDate from '../inputs/date/FormDate'
import FormMultilineTextInput from '../inputs/multiline/FormMultilineTextInput'
import FormCurrencyInput from '../inputs/number/FormCurrencyInput'
import FormPassword from '../inputs/password/FormPassword'
import FormPasswordValidator from '../inputs/password/FormPasswordValidator'
import FormPhoneInput from '../inputs/phone/FormPhoneInput.vue'
import FormSelectWithSearch from '../inputs/select/FormSelectWithSearch'
import FormSingleSelect from '../inputs/select/FormSingleSelect'
import FormSmsCode from '../inputs/sms-code/FormSmsCode'
import FormEmail from '../inputs/text/FormEmail'
import FormHidden from '../inputs/text/FormHidden'
import FormSuggestEmail from '../inputs/text/FormSuggestEmail'
import FormText from '../inputs/text/FormText.vue'
import { FormWidget } from './schema'

/**
 * Makes a component whose code is fetched when it is first rendered. It takes a function and not a
 * promise, because a rejected promise stays rejected, while a function can be called again for
 * another attempt. The `import()` calls keep literal paths at the place of use so that the bundler
 * can split them into chunks. Call this at module level: a component made during a render would be
 * a new one each time, and Vue would remount the input.
 */
const lazy = (load: () => Promise<{ default: Component }>) => defineAsyncComponent(() => loadChunkWithRetry(load))

/** The component for a widget name. Screens draw all other names through the form's slots. */
export const formWidgets: ReadonlyMap<string, Component> = new Map<string, Component>([
  [FormWidget.Text, FormText],
  [FormWidget.PhoneSuffix, FormText],
  [FormWidget.Fio, FormText],
  [FormWidget.Hidden, FormHidden],
  [FormWidget.Captcha, FormCaptcha],

  [FormWidget.Email, FormEmail],
  [FormWidget.SuggestEmail, FormSuggestEmail],
  [FormWidget.Password, FormPassword],
  [FormWidget.PasswordValidator, FormPasswordValidator],
  [FormWidget.Phone, FormPhoneInput],
  [FormWidget.PhoneInput, FormPhoneInput],
  [FormWidget.PhoneCountriesSelectorInput, lazy(() => import('../inputs/phone/FormPhoneCountriesInput.vue'))],
  [FormWidget.Date, FormDate],
  [FormWidget.SmsCode, FormSmsCode],
  [FormWidget.Select, FormSingleSelect],
  [FormWidget.SelectWithSearch, FormSelectWithSearch],
  [FormWidget.AutocompleteAddress, FormAutocompleteAddress],
  [FormWidget.MultilineTextInput, FormMultilineTextInput],
  [FormWidget.Checkbox, FormCheckbox],
  [FormWidget.Switch, FormSwitch],
  [FormWidget.CurrencyInput, FormCurrencyInput],
  [FormWidget.FileSingle, lazy(() => import('../inputs/files/FormFileSingleInput.vue'))],
  [FormWidget.FileMultiple, lazy(() => import('../inputs/files/FormFileMultipleInput.vue'))],
  [FormWidget.FileDragAndDrop, lazy(() => import('../inputs/files/FormFileDragAndDropInput.vue'))],
  [FormWidget.PhotoInput, lazy(() => import('../inputs/files/FormPhotoInput.vue'))],
  [FormWidget.PieTimerInput, lazy(() => import('../inputs/boolean/FormPieTimerInput'))],
])

/** They keep a list of their own, which a new value does not change: the form creates them anew. */
export const fileWidgets: ReadonlySet<string> = new Set([
  FormWidget.FileSingle,
  FormWidget.FileMultiple,
  FormWidget.FileDragAndDrop,
  FormWidget.PhotoInput,
])
