/*
 * Checks the functions behind the bonus cards: which buttons appear and in what order, how they
 * are locked, and which figures, links and texts go with them. `bonus` and `needs` fill in
 * defaults so that a case states only what matters to it. `words` replaces translation and money
 * formatting, which lets the expected strings show the key, its parameters and the amounts.
 */
import type { CustomerBonus, CustomerBonusRequirement, RefusedBonus } from '@/api'
import { RouteName } from '@/core/routing'
import { expect, it } from 'vitest'
import { getRefuseTranslations } from '../../shared/refuseTexts'
import type { Words } from '../../shared/words'
import { BonusCardButtonId, freebetButtons, generalButtons, keyOfBonus, withStates } from './buttons'
import {
  cardFrame,
  depositLine,
  freebetColumns,
  generalAmount,
  generalColumns,
  generalFrame,
  progressRows,
} from './figures'

const words: Words = {
  // Drops the DUV2_ prefix and appends the name and value of each parameter, so a wrong or missing
  // parameter shows up in the compared text.
  $t: (key, parameters) => [key.replace(/^DUV2_/, ''), ...Object.entries(parameters ?? {}).flat()].join(' '),
  // Null, undefined and unreadable amounts come out as 0₽, and '500' reads the same as 500.
  money: (amount) => `${Number(amount) || 0}₽`,
}

type Requirement = Partial<CustomerBonusRequirement>
type Changes = Partial<Omit<CustomerBonus, 'freebet' | 'freespin' | 'requirements'>> & {
  freebet?: Partial<CustomerBonus['freebet']>
  freespin?: Partial<CustomerBonus['freespin']>
  requirements?: Requirement[]
}
/**
 * The cast hides the fields left out, which are undefined when the code reads them. `changes` is
 * spread last and so overrides the defaults.
 */
const bonus = (changes: Changes) =>
  ({
    bonusId: 7,
    campaignType: 'SPORT',
    step: 'REQUIREMENTS',
    requirements: null,
    freebet: null,
    ...changes,
  }) as CustomerBonus
const needs = (type: Requirement['type'] & string, more: Requirement = {}) => ({ type, satisfied: false, ...more })
const deposit = needs('DEPOSIT', { requiredValue: '500', currentValue: '0', valueType: 'MONEY' })
const bets = needs('BET_COUNT', { requiredValue: '10', currentValue: '4', valueType: 'COUNT', progressBarValue: 40 })

// Several cases hold two competing requirements, often in the opposite order of the rules, to show
// that the rules decide and not the order of the list: an unmet deposit wins although the bonus
// code stands before it.
it.each<[string, Changes, string[]]>([
  ['another bonus runs', { requirements: [needs('COMPLEX'), needs('CLOSE_ACTIVE_BONUS')] }, []],
  ['a freebet is in play', { freebet: { totalActivated: 1 }, refuseAvailable: true }, []],
  ['complex', { requirements: [needs('CONFIRMATION'), needs('COMPLEX')], refuseAvailable: true }, ['COMPLEX']],
  ['to be confirmed', { requirements: [needs('BONUS_CODE_CONFIRMATION'), needs('CONFIRMATION')] }, ['CONFIRMATION']],
  ['waits for a code', { requirements: [deposit, needs('BONUS_CODE_CONFIRMATION')] }, ['BONUS_CODE_CONFIRMATION']],
  ['confirmed long ago', { step: 'WAGER', requirements: [needs('CONFIRMATION')] }, ['PLAY']],
  [
    'needs a deposit',
    { requirements: [needs('DEPOSIT_BONUS_CODE'), deposit], refuseAvailable: true },
    ['DEPOSIT', 'REFUSE'],
  ],
  [
    'needs a deposit with a code',
    { requirements: [needs('IDENTIFICATION'), needs('DEPOSIT_BONUS_CODE')] },
    ['DEPOSIT_BONUS_CODE'],
  ],
  [
    'all is satisfied',
    { requirements: [needs('DEPOSIT', { satisfied: true }), needs('IDENTIFICATION', { satisfied: true })] },
    ['IDENTIFICATION'],
  ],
])('buttons of a general card: %s', (_case, changes, ids) => {
  // The group changes only the `kind` of a button, which a comparison of ids ignores.
  expect(generalButtons(bonus(changes), 'ACTIVE', words).map(({ id }) => id)).toEqual(ids)
})

// Unlike on the general card, a freebet in play does not empty this one: the refusal stays.
it.each<[Changes, string[]]>([
  [{ freebet: { totalAvailable: 1 }, transferAmount: 5, refuseAvailable: true }, ['PLAY', 'COLLECT']],
  [{ freebet: { totalActivated: 1 }, refuseAvailable: true }, ['REFUSE']],
  [{}, []],
])('buttons of a freebet card: %o', (changes, ids) => {
  expect(freebetButtons(bonus(changes), words).map(({ id }) => id)).toEqual(ids)
})

it.each([
  { refuseAvailable: true, label: 'BONUSES_DEPOSIT_BUTTON', line: 'BONUSES_MAKE_DEPOSIT_FROM amount 500₽' },
  { refuseAvailable: false, label: 'BONUSES_DEPOSIT_FROM_BUTTON 500₽', line: undefined },
])('names the deposit once: $label', ({ refuseAvailable, label, line }) => {
  // The same deposit of 500 in both rows; `refuseAvailable` alone moves the amount from the button
  // to the line.
  const waiting = bonus({ requirements: [deposit], refuseAvailable })
  expect(generalButtons(waiting, 'AVAILABLE', words)[0]).toMatchObject({ label, kind: 'monochrome' })
  expect(depositLine(waiting, words)).toBe(line)
})

it('locks all buttons but the served one and the chooser', () => {
  // The served button is REFUSE of the default bonus, number 7 in SPORT; `changes` can give the
  // card another key.
  const states = (changes: Changes) =>
    withStates(generalButtons(bonus(changes), 'ACTIVE', words), bonus(changes), {
      bonusKey: keyOfBonus(bonus({})),
      type: BonusCardButtonId.REFUSE,
    })
  expect(states({ refuseAvailable: true })).toMatchObject([{ disabled: true }, { disabled: false, isLoading: true }])
  // A difference in either half of the key is enough to turn the loader into a plain lock.
  for (const other of [{ bonusId: 8 }, { campaignType: 'EGS' }] as const) {
    expect(states({ refuseAvailable: true, ...other })).toMatchObject([{ disabled: true }, { disabled: true }])
  }
  // Undefined and not false, because the chooser is handed back without any state fields.
  expect(states({ requirements: [needs('COMPLEX')] })[0]?.disabled).toBeUndefined()
})

// The zeros test the fallbacks: with no spins used and a total of 0 the count of 8 is shown, and 0
// available freebets give way to the maximum of 3, hence 0/3. A missing maximum reads as 0, hence
// 1/0.
it.each<[Changes, string[] | undefined]>([
  [{ availableBonusType: 'FREESPIN', freespin: { usedCount: 2, totalCount: 10, nominal: 5 } }, ['2/10', '5₽']],
  [{ availableBonusType: 'FREESPIN', freespin: { usedCount: 0, totalCount: 0, count: 8 } }, ['8', '0₽']],
  [{ availableBonusType: 'FREEBET', freebet: { amount: 300, totalAvailable: 0 }, maxBonusCount: 3 }, ['300₽', '0/3']],
  [{ availableBonusType: 'BONUS_AMOUNT', bonusAmount: 9, freebet: {}, bonusNumber: 1 }, ['9₽', '1/0']],
  [{ availableBonusType: 'FREEBET', freebet: {}, step: 'WAGER' }, undefined],
  [{ availableBonusType: null }, undefined],
])('columns of a general card: %o', (changes, values) => {
  const columns = generalColumns(bonus(changes), words)
  // Passes undefined through, so that a card without columns differs from one with empty values.
  expect(columns && [columns.valueLeft, columns.valueRight]).toEqual(values)
})

it('lets an amount of 0 fall through to the next', () => {
  const won = bonus({
    availableBonusType: 'FREEBET',
    step: 'WAGER',
    transferAmount: 0,
    bonusAmount: 0,
    maxBonusAmount: 70,
  })
  // Transfer and bonus amount are 0, so 70 is reached; the transfer of 0 also leaves the title to
  // the bonus type.
  expect(generalAmount(won, words)).toEqual({ title: 'BONUSES_FREEBET_AMOUNT', text: '70₽' })
  expect(freebetColumns(bonus({ transferAmount: 0, maxBonusCount: 3, bonusNumber: 1 }), words).valueRight).toBe('1/3')
  expect(freebetColumns(bonus({ transferAmount: 40, maxBonusCount: 3 }), words).valueRight).toBe('40₽')
})

it('draws progress of the requirements with both values, and the countdown on the last', () => {
  // The identification has neither a current nor a required value, so it gives no row at either
  // step.
  const changes = { requirements: [deposit, needs('IDENTIFICATION'), bets], availableBefore: 99 }
  const last = { total: 'BONUS_WIDGET_BETS_REMAINING_COUNT betsTotal 10', value: 40, expirationDate: 99 }
  // `toMatchObject` still compares the length of arrays, so this also proves that the deposit has
  // no row here.
  expect(progressRows(bonus(changes), words)).toMatchObject([last])
  const wagered = progressRows(bonus({ ...changes, step: 'WAGER' }), words)
  expect(wagered).toMatchObject([{ current: '0', total: '500₽' }, last])
  // Needs its own check, because the partial match above would overlook an extra countdown.
  expect(wagered[0]?.expirationDate).toBeUndefined()
  // Has the values 4 and 10 and would give a row, were it not the only requirement.
  expect(progressRows(bonus({ requirements: [{ ...bets, type: 'CLOSE_ACTIVE_BONUS' }] }), words)).toEqual([])
})

it('links to the promotion, else to the terms, and shows no step on the general card of a complex bonus', () => {
  const terms = { categoryId: 'offers', termsKey: 'KEY', stepCount: 3 }
  // The terms key is set as well, so this proves that the promotion goes first.
  expect(cardFrame(bonus({ ...terms, actionUrl: 'a' })).termsLink).toMatchObject({ name: RouteName.PROMOTION_DETAILS })
  expect(cardFrame(bonus(terms)).termsLink).toMatchObject({ params: { cmsKey: 'KEY' } })
  const complex = bonus({ stepCount: 3, requirements: [needs('COMPLEX')] })
  expect(generalFrame(complex)).toMatchObject({ termsLink: undefined, stepCount: 0 })
  expect(cardFrame(complex).stepCount).toBe(3)
})

// The amounts 1, 2 and 3 differ so that a mix-up would show, and the missing freespin count must
// read as 0.
it.each([
  ['ONLY_WRITEOFF', 'FREEBET_WRITEOFF amount 1₽'],
  ['WRITEOFF_AND_DEPOSIT_RETURN', 'WRITEOFF_AND_DEPOSIT_RETURN depositAmount 2₽ writeOffAmount 1₽'],
  ['FREEBET_CANCEL', 'FREEBET_CANCEL amount 3₽'],
  ['FREESPIN_CANCEL', 'FREESPIN_CANCEL amount 0'],
  [null, 'NONE'],
])('tells what a refusal of the kind %s costs', (refuseType, text) => {
  const preview = { refuseType, writeOffAmount: 1, returnDepositAmount: 2, freebetAmount: 3, freespinCount: null }
  expect(getRefuseTranslations(preview as RefusedBonus, words).confirmMessage).toBe(`BCAMPAIGN_OPT_OUT_${text}`)
})
