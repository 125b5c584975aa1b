/*
 * Runs the hint rules as a table in which each row overrides a few facts of one base case and
 * names the expected label and button.
 */
import { expect, it } from 'vitest'
import { getVerificationHint, type VerificationFacts } from './verificationHint'

/**
 * A check by the service that is under way; the empty first row tests it unchanged.
 */
const byService: VerificationFacts = {
  isVideoDue: false,
  verificationType: 'CUSTOMER_VERIFICATION_SERVICE',
  verificationStatus: 'IN_PROCESS',
  isPurseCheck: false,
}

// An explicit `undefined` in a row replaces the status of the base case when the two are spread,
// so the second row really has none.
it.each<[Partial<VerificationFacts>, string | undefined, string | undefined]>([
  [{}, 'DUV2_PROFILE_VERIFY_IN_PROCESS_LABEL', undefined],
  [{ verificationStatus: undefined }, undefined, undefined],
  [{ verificationType: null, verificationStatus: 'STARTED' }, 'DUV2_ADDITIONAL_DOCS', 'DUV2_VERIFY_PAGE_UPLOAD'],
  [{ verificationType: 'INTERNAL' }, 'DUV2_PROFILE_VERIFY_IN_PROCESS_LABEL', undefined],
  [{ isVideoDue: true }, 'DUV2_VERIFY_PAGE_TITLE', 'DUV2_VV_MORE_BUTTON'],
  [
    { verificationStatus: 'STARTED', isPurseCheck: true },
    'DUV2_PROFILE_PURSE_CHECK_STARTED_LABEL',
    'DUV2_PROFILE_PURSE_CHECK_STARTED_BTN',
  ],
])('%o says %s, with the button %s', (facts, label, button) => {
  const hint = getVerificationHint({ ...byService, ...facts })
  expect(hint.label).toBe(label)
  expect(hint.button).toBe(button)
})
