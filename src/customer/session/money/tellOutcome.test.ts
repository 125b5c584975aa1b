import { GqlApiAccessDeniedError } from '@/api/client'
import { useI18nStore } from '@/core/app/i18n'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { createRefusal } from '@/core/app/ui-state/outcome'
import { expect, it, vi } from 'vitest'
import { tellOutcome } from './tellOutcome'
import { AlreadyCarriedOutError, OutcomeUnknownError } from './useMoneyWrites'

const fail = (failure: Error) => {
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  const telling = { showDone: () => undefined, failureTitle: 'Not bought', reload: async () => {} }
  return tellOutcome(() => Promise.reject(failure), telling)
}
const shownDialog = () => useDialogsStore().currentDialog?.dialog

it.each<{ failure: Error; title: string; confirmMessage: string }>([
  { failure: createRefusal('No money'), title: 'Not bought', confirmMessage: 'No money' },
  {
    failure: new OutcomeUnknownError(),
    title: 'JS_CAPTION_ATTENTION',
    confirmMessage: 'DUV2_PAYMENT_OUTCOME_UNKNOWN',
  },
  {
    failure: new AlreadyCarriedOutError(),
    title: 'JS_CAPTION_ATTENTION',
    confirmMessage: 'DUV2_PAYMENT_ALREADY_MADE',
  },
])('heads $confirmMessage with "$title"', async ({ failure, ...dialog }) => {
  await fail(failure)
  expect(shownDialog()).toMatchObject(dialog)
})

it('leaves an ended session to the application, and calls nothing a failure', async () => {
  const ended = new GqlApiAccessDeniedError({ extensions: { errorCode: 'ACCESS_DENIED' } })
  await expect(fail(ended)).rejects.toBe(ended)
  expect(shownDialog()).toBeUndefined()
})
