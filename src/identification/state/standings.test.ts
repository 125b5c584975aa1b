/*
 * Runs three readers of the state, for the dialog phase, the notice and the page step, over a
 * cross product of field values and compares the distinct triples with a fixed list. combine
 * builds the states, resolveStep turns a throw into undefined, and the single test gathers the
 * triples in a set. A change to one reader that creates a new triple or loses a listed one fails
 * here.
 */
import { IdentificationStage, IdentificationStatus, IdentIncorrectType, type IdentState } from '@/api'
import { expect, it } from 'vitest'
import { getStatusNotificationForIdentificationLevel } from '../notices/notificationStatus'
import { resolveIdentificationStep } from '../steps/resolveStep'
import { getIdentificationPhase } from './phase'

/** What a customer without the permission to bet reads in dialogs, reads in notices, and finds on the page they lead to. */
const standings = [
  'Blocked, CLIENT_BLOCKED, locked-by-tsupis-step',
  'RemovedAccount, REMOVED_ACCOUNT, removed-from-tsupis-step',
  // Something is left to do.
  'Allowed, IDENTIFICATION_REQUIRED, check-number-step',
  'Allowed, IDENTIFICATION_REQUIRED, select-method-step',
  'Allowed, REJECTED, status-rejected-by-support-step',
  'Allowed, REJECTED, status-rejected-by-tsupis-step',
  'Allowed, IDENTIFICATION_IS_NOT_COMPLETE, check-number-step',
  'Allowed, IDENTIFICATION_IS_NOT_COMPLETE, status-update-data-in-external-register-step',
  'PassportExpired, IDENTIFICATION_REQUIRED, check-number-step',
  'PassportExpired, IDENTIFICATION_REQUIRED, select-method-step',
  // An application is under way.
  'InProgress, FORM_IS_SUBMITTED, status-new-step',
  'InProgress, RESUBMIT_DOCUMENTS_REQUIRED, status-documents-requested-step',
  'InProgress, CALL_REQUIRED, status-waiting-call-step',
  'InProgress, APPROVED, status-suspended-step',
  'InProgress, ON_REVIEW, status-new-step',
  'InProgress, ON_REVIEW, status-suspended-step',
  'InProgress, ON_REVIEW, status-request-is-processed-step',
  // The permission comes with the first visit of the deposits, to which both lead.
  'InProgress, IDENTIFICATION_IS_COMPLETE, status-approved-by-support-step',
]

type Choices = { [Field in keyof IdentState]?: readonly IdentState[Field][] }

/**
 * Each field multiplies the states gathered so far by its values: two fields with 2 and 3 values
 * give 6 states, all with canGamble false. An empty list of values would leave no states at all.
 */
const combine = (choices: Choices): Partial<IdentState>[] =>
  Object.entries(choices).reduce<Partial<IdentState>[]>(
    (states, [field, values]) => states.flatMap((state) => values.map((value) => ({ ...state, [field]: value }))),
    [{ canGamble: false }],
  )

/**
 * At level NONE this stage makes the resolver throw, so it is paired only with the levels SIMPLE
 * and FULL below.
 */
const { ALREADY_IDENTIFIED, ...stagesWithoutLevel } = IdentificationStage
const common: Choices = {
  identificationStatus: [null, ...Object.values(IdentificationStatus)],
  tsupis2ErrorCode: [null, '90', '93'],
  confirmedPhoneAuth: [false, true],
  isPassportExpired: [false, true],
  esiaResultPending: [false, true],
}
const states = [
  ...combine({ ...common, identificationLevel: ['NONE'], identificationStage: Object.values(stagesWithoutLevel) }),
  ...combine({
    ...common,
    identificationLevel: ['SIMPLE', 'FULL'],
    identificationStage: [ALREADY_IDENTIFIED],
    blocked: [false, true],
    incorrectType: Object.values(IdentIncorrectType),
  }),
]

function resolveStep(state: IdentState): string | undefined {
  try {
    return resolveIdentificationStep(state)
  } catch {
    return undefined // The server should not send such a state.
  }
}

it('tells the customer the same everywhere, whatever their state, and leads where it says', () => {
  const found = new Set<string>()
  for (const state of states as IdentState[]) {
    const step = resolveStep(state)
    const told = [getIdentificationPhase(state), getStatusNotificationForIdentificationLevel(state), step].join(', ')
    // States without a step are dropped, whatever phase and notice they get.
    if (step) found.add(told)
  }
  // Sets ignore order and repeats but must match both ways, so a listed triple that no state
  // reaches also fails.
  expect(found).toEqual(new Set(standings))
})
