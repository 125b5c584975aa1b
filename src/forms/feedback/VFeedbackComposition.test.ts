/*
 * Mounts the feedback form and checks when it can be sent and what happens afterwards. The table
 * sets a comment and an email against the button, the hint and the emitted event; the last test
 * changes props as a parent would during one sending.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { useI18nStore } from '@/core/app/i18n'
import VFeedbackComposition from './VFeedbackComposition.vue'

const refusal = { savedErrorDuplicateEmail: 'taken@example.com', isApiErrorEmailMessage: 'Адрес занят' }

const texts: Partial<Record<string, string>> = {
  DUV2_FORM_ERROR_PATTERN_DEFAULT: 'Проверьте поле «%field%»',
  DUV2_RATE_PROMOTION_FEEDBACK_EMAIL: 'Почта',
}
beforeEach(() => {
  // An unlisted key comes back as its own text.
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key) => texts[key] ?? key)
})

// The last two rows differ only in the refusal props: the same address is blocked with them and
// accepted without.
it.each([
  { comment: 'Хорошо', email: '', canSend: false, error: '' },
  { comment: 'Хорошо', email: 'me@example.com', canSend: true, error: '' },
  { comment: '', email: 'me@example.com', canSend: false, error: '' },
  { comment: 'Хорошо', email: 'me@example', canSend: false, error: 'Проверьте поле «Почта»' },
  { comment: 'Хорошо', email: 'taken@example.com', canSend: false, error: 'Адрес занят' },
  { comment: 'Хорошо', email: 'taken@example.com', refused: {}, canSend: true, error: '' },
])('"$comment" from "$email" can be sent: $canSend', async ({ comment, email, refused = refusal, canSend, error }) => {
  const form = mount(VFeedbackComposition, { props: refused })
  await form.get('textarea').setValue(comment)
  await form.get('input').setValue(email)
  expect(form.get('button[type=submit]').attributes('disabled')).toBe(canSend ? undefined : '')
  expect(form.findAll('[data-test-el="control-hint"]').at(-1)?.text()).toBe(error)
  // Submitting the form directly bypasses the disabled button, so the handler must refuse by
  // itself.
  await form.trigger('submit')
  expect(form.emitted('submit')).toEqual(canSend ? [[{ comment, email }]] : undefined)
})

it('takes the focus, sends once, and empties the comment that has arrived', async () => {
  // An element can take the focus only while it is in the document.
  const form = mount(VFeedbackComposition, { props: { haveValidEmailValue: true }, attachTo: document.body })
  await flushPromises()
  const area = form.get('textarea')
  expect(document.activeElement).toBe(area.element)
  expect(form.find('input').exists()).toBe(false)

  await area.setValue('Хорошо')
  await form.trigger('submit')
  await form.setProps({ submitting: true })
  // Still submitting, so this second submit must emit nothing.
  await form.trigger('submit')
  expect(form.emitted('submit')).toEqual([[{ comment: 'Хорошо', email: '' }]])
  await form.setProps({ submitting: false, isClearTextarea: true })
  expect(area.element.value).toBe('')
  // `isClearTextarea` is still true here, yet it must not wipe newly typed text.
  await area.setValue('И ещё')
  expect(area.element.value).toBe('И ещё')
})
