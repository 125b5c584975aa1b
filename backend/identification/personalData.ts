/*
 * Handles personal data typed in by hand, from draft to submitted application, and the INN asked
 * for after a login to the state services. Each step that sets or confirms data checks the person
 * first and then stores the whole record through `keep`, with a status that tells how far it has
 * come. Refusals are thrown before anything is changed, so a refused request leaves the customer
 * as it was.
 */
import type {
  ManualCustomerData,
  ManualCustomerDataConfirmRequest,
  ManualCustomerDataDraftSetRequest,
  ManualCustomerDataSetRequest,
  ManualIdentStatus,
  SetInnRequest,
} from '@/api'
import { Refusal, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import { change, checkMayApply, done, submitted } from './application.ts'

const unknownSurname = 'Неизвестный'
const strangersInn = '100000001102'
const legalAge = 18

function checkInn(inn: string): void {
  // The weighted digit sum modulo 11, then modulo 10, must equal the digit right after the
  // weighted ones. For 500100732259 the first sum is 148, which gives 5, the eleventh digit; the
  // second is 141, which gives 9, the twelfth.
  const fits = (weights: number[]) =>
    (weights.reduce((sum, weight, place) => sum + weight * Number(inn[place]), 0) % 11) % 10 ===
    Number(inn[weights.length])
  // The pattern runs first, so the sums see exactly twelve digits. Twelve zeros would pass both
  // sums and are therefore excluded by the pattern.
  const isValid =
    /^(?!0+$)\d{12}$/.test(inn) && fits([7, 2, 4, 10, 3, 5, 9, 4, 6, 8]) && fits([3, 7, 2, 4, 10, 3, 5, 9, 4, 6, 8])
  if (isValid && inn !== strangersInn) return
  throw new Refusal('INVALID_INN', { ru: 'Этот ИНН не подошёл', en: 'This INN does not fit' })
}

function checkPerson({ lastName, birthDate }: { lastName: string; birthDate: string }, now: number): void {
  if (lastName === unknownSurname)
    throw new Refusal('NO_CUSTOMER_DATA', { ru: 'Данные не найдены', en: 'No such data' })
  // A missing birth date passes here, since the first step may come without one; confirmation
  // refuses it separately.
  if (!birthDate) return
  const [day = NaN, month = NaN, year = NaN] = birthDate.split('.').map(Number)
  // The eighteenth birthday counts from midnight UTC: 15.03.2000 passes from 15.03.2018 on. A date
  // that does not parse gives NaN, the comparison fails, and the customer is refused as under age.
  if (Date.UTC(year + legalAge, month - 1, day) <= now) return
  throw new Refusal('UNDERAGE_USER', { ru: 'Вам нет 18 лет', en: 'You are under 18' })
}

function keep(
  customer: Customer,
  data: ManualCustomerDataSetRequest | ManualCustomerDataConfirmRequest,
  status: ManualIdentStatus,
) {
  // The order matters: `data` overrides the defaults above it, while `status` comes last so that
  // the input cannot set it. The record is replaced as a whole, not merged with the one before.
  const manualCustomerData: ManualCustomerData = {
    inn: null,
    docType: 'PASSPORT',
    innApiAttemptsCounter: null,
    ...data,
    middleName: data.middleName ?? null,
    status,
  }
  change(customer, { manualCustomerData })
  return { manualCustomerData }
}

/** A draft remembers which fields have been asked for. */
const draftStatuses: Partial<Record<ManualIdentStatus, ManualIdentStatus>> = {
  INIT: 'DRAFT_INIT',
  DRAFT_INIT: 'DRAFT_INIT',
  UPDATED: 'UPDATED',
}

export const personalDataMutations = {
  'identification.setManualData': ({ customer, input, world }: Call<ManualCustomerDataSetRequest>) => {
    checkMayApply(customer)
    checkPerson(input, world.now())
    return keep(customer, input, input.birthDate ? 'UPDATED' : 'INIT')
  },

  'identification.confirmManualApplication': ({ customer, input, world }: Call<ManualCustomerDataConfirmRequest>) => {
    checkMayApply(customer)
    checkPerson(input, world.now())
    if (!input.birthDate) throw new Refusal('NO_BIRTH_DATE', { ru: 'Укажите дату рождения', en: 'Give the birth date' })
    checkInn(input.inn)
    change(customer, submitted)
    return keep(customer, input, 'SUCCESS')
  },

  'identification.setInn': ({ customer, input }: Call<SetInnRequest>) => {
    // DATA_REQUESTED is set by `esiaDataFetch` after a successful login, so an INN is taken only
    // in that state.
    if (customer.identification.esiaLoginData?.status !== 'DATA_REQUESTED') {
      throw new Refusal('WRONG_STAGE', { ru: 'ИНН сейчас не нужен', en: 'No INN is asked for now' })
    }
    checkInn(input.inn)
    change(customer, submitted)
    return done
  },

  'identification.saveIdentificationDraftData': ({ customer, input }: Call<ManualCustomerDataDraftSetRequest>) => {
    // A customer without data, or with a status that the table lacks, gets DRAFT. No checks run,
    // because a draft may be incomplete.
    keep(customer, input, draftStatuses[customer.identification.manualCustomerData?.status ?? 'DRAFT'] ?? 'DRAFT')
    return done
  },
}
