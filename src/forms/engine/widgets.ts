import { defineAsyncComponent, type Component } from 'vue'
import { loadChunkWithRetry } from '@/core/app/stores/root'
import FormCaptcha from '../inputs/captcha/FormCaptcha.vue'
import FormHidden from '../inputs/text/FormHidden.vue'
import FormText from '../inputs/text/FormText.vue'
import { FormWidget } from './schema'

/** Most inputs are built on the text input anyway, and the captcha must hear a request from the form's first moment. */
const widgetsAtHand: Readonly<Record<string, Component>> = {
  [FormWidget.Text]: FormText,
  [FormWidget.PhoneSuffix]: FormText,
  [FormWidget.Fio]: FormText,
  [FormWidget.Hidden]: FormHidden,
  [FormWidget.Captcha]: FormCaptcha,
}

/** The others are loaded when a form first shows them, and found by their file names. */
export const lazyWidgetFiles: Readonly<Record<string, string>> = {
  [FormWidget.Email]: 'FormEmail',
  [FormWidget.SuggestEmail]: 'FormSuggestEmail',
  [FormWidget.Password]: 'FormPassword',
  [FormWidget.PasswordValidator]: 'FormPasswordValidator',
  [FormWidget.Phone]: 'FormPhoneInput',
  [FormWidget.PhoneInput]: 'FormPhoneInput',
  [FormWidget.PhoneCountriesSelectorInput]: 'FormPhoneCountriesInput',
  [FormWidget.Date]: 'FormDate',
  [FormWidget.SmsCode]: 'FormSmsCode',
  [FormWidget.Select]: 'FormSingleSelect',
  [FormWidget.SelectWithSearch]: 'FormSelectWithSearch',
  [FormWidget.AutocompleteAddress]: 'FormAutocompleteAddress',
  [FormWidget.MultilineTextInput]: 'FormMultilineTextInput',
  [FormWidget.Checkbox]: 'FormCheckbox',
  [FormWidget.Switch]: 'FormSwitch',
  [FormWidget.CurrencyInput]: 'FormCurrencyInput',
  [FormWidget.FileSingle]: 'FormFileSingleInput',
  [FormWidget.FileMultiple]: 'FormFileMultipleInput',
  [FormWidget.FileDragAndDrop]: 'FormFileDragAndDropInput',
  [FormWidget.PhotoInput]: 'FormPhotoInput',
  [FormWidget.PieTimerInput]: 'FormPieTimerInput',
}

const loaders = import.meta.glob<{ default: Component }>([
  '../inputs/*/Form*.vue',
  '!**/Form{Text,Hidden,Captcha}.vue',
  '!**/*.story.vue',
])

function findLazyWidget(fileName: string): Component | undefined {
  const load = Object.entries(loaders).find(([path]) => path.endsWith(`/${fileName}.vue`))?.[1]
  return load && defineAsyncComponent(() => loadChunkWithRetry(load))
}

/** The component for a widget name. Screens draw all other names through the form's slots. */
export const formWidgets: ReadonlyMap<string, Component | undefined> = new Map([
  ...Object.entries(widgetsAtHand),
  ...Object.entries(lazyWidgetFiles).map(([widget, fileName]) => [widget, findLazyWidget(fileName)] as const),
])

/** They keep a list of their own, which a new value does not change: the form creates them anew. */
export const fileWidgets: ReadonlySet<string> = new Set([
  FormWidget.FileSingle,
  FormWidget.FileMultiple,
  FormWidget.FileDragAndDrop,
  FormWidget.PhotoInput,
])
