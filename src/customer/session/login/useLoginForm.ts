import { LoginType } from '@/api'
import { CLEAR_PASSWORD_KEY } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { isString } from '@/core/guards'
import { localStorageManager } from '@/core/storage'
import { useIsStanding } from '@/core/utils/dom'
import { isPhonePrefixSuffix } from '@/core/utils/form'
import { getAuthData, type AuthData } from '@/device/keystore'
import type { FormOutput } from '@/forms/engine/schema'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { formatPhoneNumber, getLoginTypeByLogin, splitPhoneNumber } from '../state/phone'
import { useCasAuthStore } from './casAuth.store'
import { useLoginStore, type LoginValue } from './login.store'
import { LoginFormField } from './loginSchemas'

/** A filled-in form. */
export interface EnteredLogin {
  username: string
  loginType: LoginType
  /** Absent when only the single sign-on server knows it. */
  password: string | undefined
  /** The customer has left the mask of a saved password as it was. */
  isSaved: boolean
  shouldSave: boolean
}

/** The tab of the last login by form. */
export const ACTIVE_TAB_KEY = 'duv2_login_active-tab'

const passwordMask = '*******'

const toUsername = (login: LoginValue) => (isString(login) ? login : formatPhoneNumber(login))

/**
 * What stands in the login form. A saved password never gets there: the field shows a mask, and only `isMasked` says
 * that it stands for one, so that seven typed asterisks open nobody's account.
 */
export function useLoginForm() {
  const store = useLoginStore()
  const sso = useCasAuthStore()
  const siteConfig = useSiteConfigStore()

  const isStanding = useIsStanding()
  const isFormReady = shallowRef(false)
  /** A new one draws the form anew from the store's defaults, without its errors. */
  const drawKey = shallowRef(0)
  const isMasked = shallowRef(false)
  let savedOnPhone: AuthData = { login: '', password: '' }
  let isTouched = false

  const setLogin = (value: LoginValue) => store.setUiSchemaLoginDefault({ activeTab: store.loginType, value })
  const setSaveChoice = (value: boolean) => store.setUiSchemaDefault({ field: LoginFormField.CHECKBOX, value })
  const isSavedOnPhone = (username: string) => savedOnPhone.password !== '' && savedOnPhone.login === username
  const isSaved = (username: string) => isSavedOnPhone(username) || sso.isSaved(username)

  function setPassword(value: string) {
    isMasked.value = false
    store.setUiSchemaDefault({ field: LoginFormField.PASSWORD, value })
  }

  function showMask() {
    // The session has run out or the password has changed: it must be typed again.
    if (localStorageManager.getItem(CLEAR_PASSWORD_KEY)) return
    setPassword(passwordMask)
    isMasked.value = true
  }

  function emptyPassword() {
    setPassword('')
    drawKey.value += 1
  }

  function showLogin(savedLogin: string) {
    store.setLoginType(getLoginTypeByLogin(savedLogin))
    const isPhone = store.loginType === LoginType.PHONE
    setLogin(isPhone ? (store.phoneNumber ?? splitPhoneNumber(savedLogin)) : savedLogin)
  }

  /** The mask comes and goes with the login that it belongs to; a typed password stays. */
  function matchMaskToLogin() {
    if (isMasked.value) setPassword('')
    const username = toUsername(store.currentLogin)
    if (!store.hasPassword && isSaved(username)) showMask()
  }

  function fillIn(login: string) {
    showLogin(login)
    if (isSaved(login)) showMask()
  }

  /** A logout takes the password off the phone and leaves the login. */
  function fillInSaved() {
    const login = savedOnPhone.login || sso.usernames[0]
    if (login) fillIn(login)
  }

  /** The single sign-on server may be slow or silent. What it says must not come between the customer and the form. */
  async function joinSavedLogins(): Promise<void> {
    await sso.getSavedLogins()
    if (!isStanding() || isTouched || isMasked.value || document.activeElement instanceof HTMLInputElement) return
    fillInSaved()
    drawKey.value += 1
  }

  async function open(): Promise<void> {
    const lastTab = localStorageManager.getItem(ACTIVE_TAB_KEY)
    store.setLoginType(Object.values(LoginType).find((tab) => tab === lastTab) ?? LoginType.PHONE)
    savedOnPhone = await getAuthData()
    if (!isStanding()) return
    fillInSaved()
    isFormReady.value = true
    void joinSavedLogins()
  }

  function takeEdit({ field, formData: { login, password, checkbox } }: FormOutput) {
    isTouched = true
    if (field === 'password') setPassword(isString(password) ? password : '')
    if (field === 'checkbox') setSaveChoice(checkbox === true)
    if (!field.startsWith('login')) return
    if (store.loginType === LoginType.PHONE && isPhonePrefixSuffix(login)) {
      const phone = { prefix: login.prefix ?? '', suffix: login.suffix ?? '' }
      store.setPhoneNumber(phone)
      setLogin(phone)
    } else setLogin(isString(login) ? login.replace(/\s/g, '') : '')
    matchMaskToLogin()
  }

  function changeTab(tab: LoginType) {
    isTouched = true
    store.setLoginType(tab)
    if (siteConfig.isCasAuthEnabled) setPassword('')
    matchMaskToLogin()
    if (savedOnPhone.password && getLoginTypeByLogin(savedOnPhone.login) === tab) fillIn(savedOnPhone.login)
    drawKey.value += 1
  }

  /** Nothing when the mask stands beside a login that it does not belong to: there is no password to send. */
  function read({ formData: { password, checkbox } }: FormOutput): EnteredLogin | undefined {
    const username = toUsername(store.currentLogin)
    const entered = { username, loginType: store.loginType, isSaved: isMasked.value, shouldSave: checkbox === true }
    if (!isMasked.value) return { ...entered, password: isString(password) ? password : '' }
    if (isSavedOnPhone(username)) return { ...entered, password: savedOnPhone.password }
    return sso.isSaved(username) ? { ...entered, password: undefined } : undefined
  }

  onScopeDispose(() => {
    store.resetUiSchemaLoginDefault()
    setPassword('')
    setSaveChoice(true)
  })

  return {
    isFormReady: shallowReadonly(isFormReady),
    drawKey: shallowReadonly(drawKey),
    isMasked: shallowReadonly(isMasked),
    open,
    takeEdit,
    changeTab,
    emptyPassword,
    read,
  }
}
