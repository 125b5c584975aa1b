/*
 * Mounts the block that confirms a phone by a code and checks what it emits and shows. The phone's
 * SMS retriever is replaced, so a test decides whether a message arrives. The countdown and the
 * refused code are set through props, as the parent would do.
 */
import { PhoneCodeMethod } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useI18nStore } from '@/core/app/i18n'
import { standInPhone } from '@/device/testing/standInPhone'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import ConfirmPhoneNumberBySmsCode from './ConfirmPhoneNumberBySmsCode.vue'

/**
 * Texts come out as their keys, which is why the tests can look for DUV2_INVALID_CODE.
 */
const $t = (key: string) => (key === 'DUV2_TRY_CHECK_PHONE_TEMPLATE' ? '{sms}' : key)

async function draw(props = {}, message = '') {
  // With a message the retriever reports it as soon as the watch starts; without one it reports
  // only the start, and no code arrives.
  const type = message ? 'SMS_RETRIEVER_DONE' : 'SMS_RETRIEVER_STARTED'
  standInPhone({ smsRetriever: { startWatch: async (on) => on({ type, message }) } })
  const block = mount(ConfirmPhoneNumberBySmsCode, {
    props: { phone: '+7 912', resendSmsTimeOut: 0, ...props },
    global: { stubs: { VIcon: true, SupportLink: true } },
  })
  // The input is not there at once: get throws until it is, and waitFor tries again for up to ten
  // seconds.
  await vi.waitFor(() => block.get('input'), 10_000)
  await flushPromises()
  return block
}

beforeEach(() => {
  stubOperations({ getRootSettings: () => ({}) })
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue($t)
})

// Six digits are sent when six are wanted, but not when eight are. An event that was never emitted
// reads as undefined.
it.each([
  { length: 6, sent: [['123456']] },
  { length: 8, sent: undefined },
])('sends the six digits of an SMS only as a whole code: $length wanted', async ({ length, sent }) => {
  const block = await draw({ confirmationCodeLength: length }, '123456')
  expect(block.emitted('confirm-phone-number-by-sms')).toEqual(sent)
})

it('keeps the last two refused codes marked', async () => {
  const block = await draw({ wrongSmsCode: '123456' }, '123456')
  // A second refusal must not unmark the first code, which came in by SMS; only null takes the
  // mark away.
  await block.setProps({ wrongSmsCode: '222222' })
  expect(block.text()).toContain('DUV2_INVALID_CODE')
  await block.setProps({ wrongSmsCode: null })
  expect(block.text()).not.toContain('DUV2_INVALID_CODE')
})

it('offers an SMS in place of a call once the wait is over', async () => {
  const phoneCodeMethod = PhoneCodeMethod.CALL_PASSWORD_CODE
  const block = await draw({ phoneCodeMethod, resendSmsTimeOut: 5, canChangeNumber: false })
  expect(block.find('.inline-action').exists()).toBe(false)
  await block.setProps({ resendSmsTimeOut: 0 })
  await block.get('.inline-action').trigger('click')
  await block.get('.button--kind-base').trigger('click')
  // The first click names SMS as the method; the second passes no method and so asks for the
  // current one.
  expect(block.emitted('resend-sms-code')).toEqual([['SMS'], []])
})
