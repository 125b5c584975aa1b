// Where a customer's verification stands. The statuses lie in the customer's record, where the client reads them.
import { keptFor } from '../area.ts'
import { sendNotice } from '../areas/notifications.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'

/**
 * Start and end are in milliseconds; the address of the room is built from `room` when it is asked
 * for.
 */
export interface Meeting {
  readonly id: number
  readonly startTime: number
  readonly endTime: number
  readonly room: string
}

interface Case {
  /** What came, without the content. */
  documents: { readonly name: string; readonly reason: string; readonly digest: string }[]
  meeting?: Meeting | undefined
  /** For the identity service; only the newest counts. */
  token?: string | undefined
  letterSentAt?: number
}

/**
 * Callers write to the object that they get, so the same customer must lead to the same object
 * again.
 */
export const caseOf = keptFor<Customer, Case>(() => ({ documents: [] }))

const service = 'CUSTOMER_VERIFICATION_SERVICE'
const video = 'VIDEO_VERIFICATION_SERVICE'
/**
 * Three days, or 259,200 seconds.
 */
const secondsToBook = 3 * 86_400

/**
 * Two ways share a type; `demand` tells them apart by `verificationLevel`.
 */
export const demands = {
  documents: { label: 'Documents', type: 'INTERNAL' },
  service: { label: 'Identity service', type: service },
  purse: { label: 'Identity service, purse check', type: service },
  video: { label: 'Video call', type: video },
}

/**
 * The keys go into `verificationStatus` as they are; the values are the labels of the desk's
 * buttons.
 */
export const verdicts = { SUCCESS: 'Approve', RETRY: 'Ask again', FAILED: 'Refuse' }

/** With the notice that the customer gets. */
export const videoStatuses = {
  INVITED: { ru: 'Выберите время видеозвонка', en: 'Choose a time for the video call' },
  NO_ANSWER: { ru: 'Вы ещё не выбрали время видеозвонка', en: 'You have not chosen a time for the call yet' },
  IGNORED: { ru: 'Время записи на видеозвонок вышло', en: 'The time to book the call is over' },
  MISSED: { ru: 'Вы пропустили видеозвонок', en: 'You missed the video call' },
  ON_REVIEW: { ru: 'Мы проверяем ваши данные', en: 'We are checking your details' },
  PASSED: { ru: 'Личность подтверждена', en: 'Your identity is verified' },
  NOT_PASSED: { ru: 'Личность не подтверждена', en: 'Your identity could not be verified' },
}

export function demand(world: World, customer: Customer, way: keyof typeof demands): void {
  const { type } = demands[way]
  // Starts the case over: the old token stops working, the meeting is gone, and files sent before
  // are no longer duplicates.
  Object.assign(caseOf(customer), { documents: [], meeting: undefined, token: undefined })
  Object.assign(customer.data, {
    verificationType: type,
    latestRequestedVerificationType: type,
    verificationStatus: type === video ? 'NONE' : 'STARTED',
    verificationLevel: way === 'purse' ? 'PURSE_CHECK' : '',
    videoVerificationStatus: 'NONE',
    isVideoVerificationOnboardingShown: type !== video,
  })
  // Has to follow the assignment above, which would put the video status back to 'NONE'.
  if (type === video) setVideoStatus(world, customer, 'INVITED')
}

export function decide(customer: Customer, verdict: keyof typeof verdicts): void {
  customer.data['verificationStatus'] = verdict
  // 'RETRY' and 'FAILED' leave the flags below as they were.
  if (verdict !== 'SUCCESS') return
  Object.assign(customer.data, {
    verificationNeeded: false,
    additionalVerificationNeeded: false,
    showVerification: false,
  })
}

export function setVideoStatus(world: World, customer: Customer, status: keyof typeof videoStatuses): void {
  // Every status set here ends the booking; 'SCHEDULED' is not among them and is written by the
  // booking itself.
  caseOf(customer).meeting = undefined
  // The expiry is in seconds while the clock runs in milliseconds: at 1,000,000 ms it becomes
  // 1,000 + 259,200 = 260,200.
  Object.assign(customer.data, {
    videoVerificationStatus: status,
    videoVerificationStatusExpiration: Math.floor(world.now() / 1000) + secondsToBook,
  })
  sendNotice(world, customer, { type: 'VIDEO_VERIFICATION', status, message: videoStatuses[status].ru })
}
