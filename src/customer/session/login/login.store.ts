/*
 * Keeps what was typed into the login form and derives from it the two descriptions by which the
 * form is drawn: the schema that validates and the UI schema with widgets, texts and defaults. The
 * setters write into reactive state, and the computed values follow when the tab, a default, the
 * captcha settings or the site configuration change. Each tab has its own login, while the
 * password and the checkbox are shared between the tabs. Nothing is sent from here.
 */
import { LoginType } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { isString } from '@/core/guards'
import { RouteName } from '@/core/routing'
import type { FormUiSchemaField } from '@/core/utils/form'
import type { PhoneValue } from '@/core/utils/phone'
import { CaptchaRequesterStrategy } from '@/forms/core/captchaVocabulary'
import { InputType } from '@/forms/core/values/field'
import { FormFocusType, FormWidget, type FormUiSchema } from '@/forms/engine/schema'
import { defineStore } from 'pinia'
import { computed, shallowReactive, shallowRef } from 'vue'
import { useCaptchaStore } from '../captcha/captcha.store'
import { createLoginSchema, type LoginFormField } from './loginSchemas'

/** What the login field holds: a phone number in its two parts, or a string. */
export type LoginValue = PhoneValue | string

/**
 * The field decides the type of its value, so a password cannot be set to a boolean. The names
 * must match the keys of `defaults`, into which they are written.
 */
type FieldDefault =
  | { field: LoginFormField.PASSWORD; value: string }
  | { field: LoginFormField.CHECKBOX; value: boolean }

/**
 * A function, because the store writes into the object it gets: a shared constant would be changed
 * by typing and could not serve for a reset. The prefix 7 is the one that the schema of the phone
 * accepts.
 */
const emptyLogins = (): Record<LoginType, LoginValue> => ({
  [LoginType.PHONE]: { prefix: '7', suffix: '' },
  [LoginType.EMAIL]: '',
  [LoginType.ACCOUNT]: '',
})

/** The login form of each tab. What was typed is kept as the form's defaults, so that it can be drawn anew. */
export const useLoginStore = defineStore('login', () => {
  const { $t } = useI18n()
  const siteConfig = useSiteConfigStore()
  const captcha = useCaptchaStore().captchaSettingsForStrategy(CaptchaRequesterStrategy.LOGIN)

  const loginType = shallowRef<LoginType>(LoginType.PHONE)
  /** The number typed last. Unlike the defaults it outlives the page. */
  const phoneNumber = shallowRef<PhoneValue | null>(null)
  // Reactive at the first level, so a phone has to be replaced as a whole. A change to its
  // `suffix` in place would not redraw the form.
  const logins = shallowReactive(emptyLogins())
  const defaults = shallowReactive({ password: '', checkbox: true })

  // Reads the active tab, so `uiSchema`, which calls it, is computed anew when the tab changes.
  function describeLoginField(): FormUiSchemaField {
    const autocomplete = 'off'
    switch (loginType.value) {
      case LoginType.PHONE:
        return { title: $t('DUV2_LOGIN_PHONE'), widget: FormWidget.Phone, options: { autocomplete } }
      case LoginType.EMAIL:
        return {
          title: $t('DUV2_LOGIN_EMAIL'),
          widget: FormWidget.SuggestEmail,
          options: {
            autocomplete,
            placeholder: $t('DUV2_EMAIL_INPUT_PLACEHOLDER'),
            suggestion: siteConfig.formsEmailHints,
          },
        }
      // The account number uses the plain text widget, which is why its error wording is
      // registered under `FormWidget.Text` below.
      case LoginType.ACCOUNT:
        return {
          title: $t('DUV2_LOGIN_ACCOUNT'),
          widget: FormWidget.Text,
          options: { autocomplete, type: InputType.TEL, placeholder: $t('DUV2_LOGIN_ACCOUNT') },
        }
    }
  }

  const uiSchema = computed((): FormUiSchema => {
    const { isEnforced, isEnabledToShow, captchaType, theme } = captcha.value
    // The type allows a string under any tab, hence the check before `suffix` is read.
    const phone = logins[LoginType.PHONE]
    return {
      order: ['login', 'password', 'checkbox', 'captchaAnswer', 'captchaType'],
      submitButton: null,
      // No field has this name: the keyboard must not cover the tabs.
      focus: { type: FormFocusType.OnMount, field: 'none' },
      validatorErrorPatterns: {
        byWidget: {
          [FormWidget.Text]: { pattern: $t('DUV2_LOGIN_FORM_ERROR_PATTERN_ACCOUNT_NUMBER') },
          [FormWidget.PhoneSuffix]: { pattern: $t('DUV2_PHONE_INCORRECT') },
        },
      },
      fields: {
        login: { ...describeLoginField(), default: logins[loginType.value] },
        // Never drawn: the phone field takes its first number and the wording of its error from here.
        suffix: { widget: FormWidget.PhoneSuffix, default: isString(phone) ? '' : phone.suffix },
        password: {
          widget: FormWidget.Password,
          title: $t('JSPNAV_USTAT_PWD'),
          default: defaults.password,
          options: {
            autocomplete: 'off',
            placeholder: $t('DUV2_PASSWORD_INPUT_PLACEHOLDER'),
            hintLinkRight: { href: { name: RouteName.RESTORE_PASSWORD }, text: $t('JSPACC_LOGIN_FORGPWD') },
          },
        },
        checkbox: {
          widget: FormWidget.Checkbox,
          title: $t('JSP_LOGIN_SAVE_PASSWORD'),
          default: defaults.checkbox,
          hidden: !siteConfig.isCasAuthEnabled,
          options: { id: 'cas-save-password-checkbox' },
        },
        captchaType: { hidden: true, default: captchaType },
        captchaAnswer: {
          widget: FormWidget.Captcha,
          hidden: !isEnforced,
          options: {
            captchaRequesterStrategy: CaptchaRequesterStrategy.LOGIN,
            captchaEnabled: isEnabledToShow,
            reCaptchaTheme: theme,
            isEnforced,
          },
        },
      },
    }
  })

  const setLoginType = (tab: LoginType) => void (loginType.value = tab)

  return {
    loginType,
    phoneNumber,
    schema: computed(() => createLoginSchema(loginType.value)),
    uiSchema,
    /** The login of the active tab, as it was typed or filled in. */
    currentLogin: computed(() => logins[loginType.value]),
    hasPassword: computed(() => defaults.password !== ''),
    isCaptchaEnabled: computed(() => captcha.value.isEnabledToShow),
    captchaType: computed(() => captcha.value.captchaType),

    setLoginType,
    initAutofillForLoginWithTabs: setLoginType,
    // Copies the two parts, so a later change to the caller's object does not reach the store.
    setPhoneNumber: ({ prefix, suffix }: PhoneValue) => void (phoneNumber.value = { prefix, suffix }),
    // The field name becomes the key: `{ field: 'checkbox', value: false }` changes
    // `defaults.checkbox` and leaves the password as it is.
    setUiSchemaDefault: ({ field, value }: FieldDefault) => void Object.assign(defaults, { [field]: value }),
    // The tab is named by the caller, so a login can be filled in for a tab that is not shown.
    setUiSchemaLoginDefault: ({ activeTab, value }: { activeTab: LoginType; value: LoginValue }) =>
      void (logins[activeTab] = value),
    // Written into the same reactive object, so that whatever depends on it is updated. The
    // password, the checkbox and `phoneNumber` stay.
    resetUiSchemaLoginDefault: () => void Object.assign(logins, emptyLogins()),
  }
})
