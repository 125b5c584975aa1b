/*
 * Mounts the consent checkbox of the registration form and checks its links and the change that it
 * reports.
 */
import { useI18nStore } from '@/core/app/i18n'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import FormRegistrationTermsCheckbox from './FormRegistrationTermsCheckbox.vue'

it("links our own two documents in a consent without the payment centre, and reports the box's tick", async () => {
  // The one template with two placeholders gives the component places for two links; other keys
  // come back as they are.
  const $t = (key: string) => (key === 'DUV2_FULL_REG_AGREEDM_TSUPIS1' ? '{rules} {agreement}' : key)
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue($t)
  const onChange = vi.fn()
  const box = mount(FormRegistrationTermsCheckbox, {
    props: { name: 'TERMS_CHECKBOX', options: { open: true } },
    attrs: { onChange },
    attachTo: document.body,
    global: { stubs: { VIcon: true, VRouterLink: true } },
  })
  expect(box.findAll('.accept-terms__link')).toHaveLength(2)
  await box.get('input').setValue(true)
  // Comparing the whole list of calls also proves that one tick reports one change.
  expect(onChange.mock.calls).toEqual([[{ name: 'TERMS_CHECKBOX', value: true }]])
  box.unmount()
})
