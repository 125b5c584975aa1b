import type { Component } from 'vue'
import type { FormUiSchemaField } from '@/core/utils/form'
import type { VButtonProps } from '@/ui-kit/base/VButtonProps'

/** The widget names in use. Those without a component in `widgets.ts` are drawn by the form's slot of that name. */
export enum FormWidget {
  Text = 'Text',
  Email = 'Email',
  Password = 'Password',
  Select = 'Select',
  Phone = 'Phone',
  PhoneInput = 'PhoneInput',
  PhoneSuffix = 'PhoneSuffix',
  Checkbox = 'Checkbox',
  Date = 'Date',
  BonusCode = 'BonusCode',
  SmsCode = 'SmsCode',
  Switch = 'Switch',
  Hidden = 'Hidden',
  FileSingle = 'FileSingle',
  FileMultiple = 'FileMultiple',
  FileDragAndDrop = 'FileDragAndDrop',
  FastSum = 'FastSum',
  CreditCardSelector = 'CreditCardSelector',
  PhoneDisabledInput = 'PhoneDisabledInput',
  WalletDisabledInput = 'WalletDisabledInput',
  WebmoneyDisabledInput = 'WebmoneyDisabledInput',
  Captcha = 'Captcha',
  PhotoInput = 'PhotoInput',
  Fio = 'Fio',
  PieTimerInput = 'PieTimerInput',
  MultilineTextInput = 'MultilineTextInput',
  CardCvv = 'CardCVV',
  CardExpirationDate = 'CardExpirationDate',
  CardNumber = 'CardNumber',
  PhoneCountriesSelectorInput = 'PhoneCountriesSelectorInput',
  DepositBonus = 'DepositBonus',
  PasswordValidator = 'PasswordValidator',
  CurrencyInput = 'CurrencyInput',
  CardName = 'CardName',
  SuggestEmail = 'SuggestEmail',
  CPFNumber = 'CPFnumber',
  AutocompleteAddress = 'AutocompleteAddress',
  SelectWithSearch = 'SelectWithSearch',
  CurrencySelect = 'CurrencySelect',
}

/** Keywords of JSON Schema begin with a small letter, the form's own checks with a capital. */
export enum FormErrorKeyword {
  Required = 'required',
  Pattern = 'pattern',
  MinLength = 'minLength',
  MaxLength = 'maxLength',
  If = 'if',
  MinItems = 'minItems',
  MaxItems = 'maxItems',
  Format = 'format',
  Type = 'type',
  InvalidDate = 'InvalidDate',
  DateUnderMinYear = 'DateUnderMinYear',
  IsNotAnAdultStart = 'IsNotAnAdultStart',
  IsNotAnAdultEnd = 'IsNotAnAdultEnd',
  IsFileWrongFormat = 'IsFileWrongFormat',
  IsFileAlreadyExists = 'IsFileAlreadyExists',
}

/** When the errors of a field begin to show. */
export enum FormTouchedStrategy {
  Blur = 'blur',
  Change = 'change',
}

export enum FormFocusType {
  NoFocus = 'NoFocus',
  OnMount = 'OnMount',
}

/** For screens that keep the state of their request; the form itself knows only `isPending`. */
export enum FormSubmitState {
  INITIAL = 'initial',
  PENDING = 'pending',
  SUCCESS = 'success',
  ERROR = 'error',
}

export enum FormSubmitMode {
  AlwaysEnabled = 'AlwaysEnabled',
  DisabledByErrors = 'DisabledByErrors',
}

/** Texts may hold "%field%", and for their keywords "%pattern%" and "%limit%". */
export type FormErrorTexts = { readonly [Keyword in FormErrorKeyword]?: string | undefined }

/** Texts in place of the default ones. The most specific one wins. */
export interface FormErrorPatterns {
  common?: FormErrorTexts | undefined
  byWidget?: Readonly<Record<string, FormErrorTexts>> | undefined
  /** By widget, then by the keyword's argument: the pattern, or the limit. */
  byPattern?: Readonly<Record<string, Readonly<Record<string, string>>>> | undefined
}

export interface FormSubmitButton extends VButtonProps {
  /** Also the button's mark for browser tests. */
  id?: string | undefined
  /** Looks as ever but will not answer: its screen takes no submit for the moment. */
  'aria-disabled'?: boolean | undefined
}

/** How a form is drawn. */
export interface FormUiSchema {
  /** Children of object fields have entries here too, under their own names: "prefix", "suffix". */
  fields?: Readonly<Record<string, FormUiSchemaField>> | undefined
  /** The fields that are drawn; all of `fields` when it is absent. */
  order?: readonly string[] | undefined
  /** Null draws no button. */
  submitButton?: FormSubmitButton | null | undefined
  focus?: { type: FormFocusType; field: string } | undefined
  validatorErrorPatterns?: FormErrorPatterns | undefined
}

/** By field name. An object field holds a record of its children, an array field its items. */
export type FormValues = Record<string, unknown>

/** A text, the texts of an object's children, or one text for each file of a list. */
export type FormFieldError = string | Record<string, string> | (string | null)[]

/** What the form's events carry. Each one is a copy of its own; it may hold passwords, so never log or store it. */
export interface FormOutput {
  formData: FormValues
  /** The validation errors that are shown, by field name. */
  errors: Map<string, FormFieldError> | null
  /** The server's errors that are shown. */
  customErrors: Map<string, FormFieldError> | null
  /** The data path that the event is about, such as "phone/suffix"; empty for events of the whole form. */
  field: string
}

/** By data path. */
export interface FormSnapshot {
  formData: ReadonlyMap<string, unknown>
  touched: ReadonlySet<string>
}

/** The widgets that a screen draws through the form's slots, by widget name. */
export type FormWidgetList = Readonly<Record<string, Component>>
