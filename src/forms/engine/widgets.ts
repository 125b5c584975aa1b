import { defineAsyncComponent, type Component } from 'vue'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import FormCaptcha from '../inputs/captcha/FormCaptcha.vue'
import FormHidden from '../inputs/text/FormHidden'
import FormText from '../inputs/text/FormText.vue'
import { FormWidget } from './schema'

const lazy = (load: () => Promise<{ default: Component }>) => defineAsyncComponent(() => loadChunkWithRetry(load))

const FormPhoneInput = lazy(() => import('../inputs/phone/FormPhoneInput.vue'))

/** The component for a widget name. Screens draw all other names through the form's slots. */
export const formWidgets: ReadonlyMap<string, Component> = new Map<string, Component>([
  // Most inputs are built on the text input anyway, and the captcha must hear a request from the form's first moment.
  [FormWidget.Text, FormText],
  [FormWidget.PhoneSuffix, FormText],
  [FormWidget.Fio, FormText],
  [FormWidget.Hidden, FormHidden],
  [FormWidget.Captcha, FormCaptcha],

  [FormWidget.Email, lazy(() => import('../inputs/text/FormEmail'))],
  [FormWidget.SuggestEmail, lazy(() => import('../inputs/text/FormSuggestEmail'))],
  [FormWidget.Password, lazy(() => import('../inputs/password/FormPassword'))],
  [FormWidget.PasswordValidator, lazy(() => import('../inputs/password/FormPasswordValidator'))],
  [FormWidget.Phone, FormPhoneInput],
  [FormWidget.PhoneInput, FormPhoneInput],
  [FormWidget.PhoneCountriesSelectorInput, lazy(() => import('../inputs/phone/FormPhoneCountriesInput.vue'))],
  [FormWidget.Date, lazy(() => import('../inputs/date/FormDate'))],
  [FormWidget.SmsCode, lazy(() => import('../inputs/sms-code/FormSmsCode'))],
  [FormWidget.Select, lazy(() => import('../inputs/select/FormSingleSelect'))],
  [FormWidget.SelectWithSearch, lazy(() => import('../inputs/select/FormSelectWithSearch'))],
  [FormWidget.AutocompleteAddress, lazy(() => import('../inputs/address/FormAutocompleteAddress'))],
  [FormWidget.MultilineTextInput, lazy(() => import('../inputs/multiline/FormMultilineTextInput'))],
  [FormWidget.Checkbox, lazy(() => import('../inputs/boolean/FormCheckbox.vue'))],
  [FormWidget.Switch, lazy(() => import('../inputs/boolean/FormSwitch.vue'))],
  [FormWidget.CurrencyInput, lazy(() => import('../inputs/number/FormCurrencyInput'))],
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
