import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { CaptchaThemeSetting, CaptchaType } from '@/api'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { standInPhone } from '@/device/testing/standInPhone'
import { getFormNeighbours, provideFormNeighbours } from '@/forms/core/formNeighbours'
import VForm from '@/forms/engine/VForm.vue'
import { CaptchaServiceError } from './CaptchaServiceError'
import { solveCaptcha } from './solveCaptcha'

const { ANDROID_RECAPTCHA, RECAPTCHA } = CaptchaType

beforeEach(async () => {
  standInPhone()
  const siteKeys = [{ captchaType: ANDROID_RECAPTCHA, key: 'phone-key' }]
  await receiveSiteConfig({ captcha: { recaptcha: { theme: CaptchaThemeSetting.LIGHT, siteKeys } } })
  const before = getFormNeighbours()
  provideFormNeighbours({ solveCaptcha })
  return () => provideFormNeighbours(before)
})

/** Asks as a screen does, the moment its form stands. Gives all that the screen hears. */
function ask(captchaType: CaptchaType, captchaEnabled = true) {
  const heard: unknown[] = []
  const bus = useEventsBus()
  bus.initialize()
  bus.on(AppBusEvent.CAPTCHA_CHALLENGE_IS_CLOSED, () => void heard.push('closed'))
  bus.on(AppBusEvent.CAPTCHA_SERVICE_ERROR, ({ error }) => void heard.push(error))
  const options = { captchaEnabled, captchaRequesterStrategy: 'LOGIN' }
  mount(VForm, {
    props: {
      schema: { properties: { answer: {} } },
      uiSchema: { fields: { answer: { widget: 'Captcha', hidden: true, options } } },
      onInput: ({ formData }) => heard.push(formData),
    },
  })
  bus.emit(AppBusEvent.CAPTCHA_VERIFICATION, { captchaType })
  return heard
}

const providerError = new Error('The provider is down')

it.each([
  { value: { captchaResponse: 'token' }, outcome: { answer: 'token' }, logs: 0 },
  { value: undefined, outcome: 'closed', logs: 0 },
  { value: { captchaResponse: providerError }, outcome: providerError, logs: 0 },
  { value: { captchaResponse: '' }, outcome: expect.any(CaptchaServiceError) as unknown, logs: 1 },
])("ends the screen's wait when the dialog answers $value", async ({ value, outcome, logs }) => {
  const logged = vi.spyOn(logger, 'error').mockImplementation(() => {})
  const heard = ask(RECAPTCHA)
  const dialogs = useDialogsStore()
  const { dialog } = dialogs.currentDialog!
  expect(dialog).toMatchObject({ captchaType: RECAPTCHA, captchaRequesterStrategy: 'LOGIN' })
  dialogs.callAction(dialog.id, DialogAction.MODAL_CLOSE, value)
  await flushPromises()
  expect(heard).toEqual([outcome])
  expect(logged).toHaveBeenCalledTimes(logs)
  expect(sessionStorage.getItem('captchaChallengeWasShown')).toBeNull()
})

it('counts a dialog that is taken away as closed', async () => {
  const heard = ask(RECAPTCHA)
  useDialogsStore().closeAllDialogs()
  await flushPromises()
  expect(heard).toEqual(['closed'])
})

it('does nothing for a field whose captcha is not enabled', () => {
  ask(RECAPTCHA, false)
  expect(useDialogsStore().currentDialog).toBeUndefined()
})

it("runs the phone's own check without a dialog", async () => {
  standInPhone({ captcha: { verify: async (siteKey) => `token for ${siteKey}` } })
  const heard = ask(ANDROID_RECAPTCHA)
  await flushPromises()
  expect(heard).toEqual([{ answer: 'token for phone-key' }])
  expect(useDialogsStore().currentDialog).toBeUndefined()
  expect(sessionStorage.getItem('captchaChallengeWasShown')).toBe('true')
})

it.each([
  { verify: async () => '', line: 'unknown response=""' },
  { verify: () => Promise.reject({ token: 'x'.repeat(300) }), line: `error={"token":"${'x'.repeat(20)}…"}` },
])("reports a failure of the phone's check as $line", async ({ verify, line }) => {
  const logged = vi.spyOn(logger, 'error').mockImplementation(() => {})
  standInPhone({ captcha: { verify } })
  const heard = ask(ANDROID_RECAPTCHA)
  await flushPromises()
  expect(heard).toEqual([expect.any(CaptchaServiceError)])
  expect(logged.mock.calls).toEqual([[`[TheCaptchaVerificationWatcher]: ${line}; captchaType=ANDROID_RECAPTCHA`]])
})
