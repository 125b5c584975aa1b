/*
 * Checks what `tellOutcome` shows after a failed write, and that it stays silent when the session
 * ends while the write is under way. The first cases let the usual dialog open and read it from
 * the store; the later ones mostly hand in spies and expect them unused.
 */
import { GqlApiAccessDeniedError } from '@/api/client'
import { useI18nStore } from '@/core/app/i18n'
import { useAuthStore } from '@/core/app/stores/session'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { createRefusal } from '@/core/app/ui-state/outcome'
import { convertToBaseError } from '@/core/errors'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { tellOutcome } from './tellOutcome'
import { AlreadyCarriedOutError, OutcomeUnknownError } from './useMoneyWrites'

/**
 * Leaves `showFailed` out, so the usual dialog opens. Texts come back as their keys, which is what
 * the titles are compared with.
 */
const fail = (failure: Error) => {
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  const telling = { showDone: () => undefined, failureTitle: 'Not bought', reload: async () => {} }
  return tellOutcome(() => Promise.reject(failure), telling)
}
const shownDialog = () => useDialogsStore().currentDialog?.dialog

// Only the refusal is headed "Not bought". The other two may have been carried out, so the given
// title is dropped for them.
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
    confirmMessage: 'DUV2_PAYMENT_ALREADY_SENT',
  },
])('heads $confirmMessage with "$title"', async ({ failure, ...dialog }) => {
  await fail(failure)
  expect(shownDialog()).toMatchObject(dialog)
})

it.each([new OutcomeUnknownError(), new AlreadyCarriedOutError()])(
  'has words for $name also when no texts could be loaded: "try again" would be wrong',
  (error) => {
    // The stem of the Russian word for history, whatever its ending: the text has to point the
    // customer there.
    expect(convertToBaseError(error).message).toContain('истори')
  },
)

describe('when the session ends in the middle of it', () => {
  // Shared without a reset, which works because each case below expects no calls at all.
  const telling = { showDone: vi.fn(), showFailed: vi.fn(), reload: vi.fn(async () => {}) }
  beforeEach(() => useAuthStore().setLoggedIn(true))
  const told = () => Object.values(telling).flatMap(({ mock }) => mock.calls)

  it('leaves that to the application, and calls nothing a failure', async () => {
    const ended = new GqlApiAccessDeniedError({ extensions: { errorCode: 'ACCESS_DENIED' } })
    // The same error has to come out again, and before the reload starts, so that spy stays unused
    // too.
    await expect(tellOutcome(() => Promise.reject(ended), telling)).rejects.toBe(ended)
    expect(told()).toEqual([])
    await expect(fail(ended)).rejects.toBe(ended)
    expect(shownDialog()).toBeUndefined()
  })

  it.each([
    { outcome: 'what was done', answer: () => Promise.resolve() },
    { outcome: 'what was refused', answer: () => Promise.reject(createRefusal('No money')) },
  ])('does not tell the next customer $outcome', async ({ answer }) => {
    const carryOut = async () => {
      // Ends the session before the answer is there, so the customer compared afterwards is
      // another one. Even the refusal is then swallowed: the call below resolves.
      useAuthStore().setLoggedIn(false)
      return answer()
    }
    await tellOutcome(carryOut, telling)
    expect(told()).toEqual([])
  })
})
