/*
 * Keeps the state of a customer's identification and moves it from one stage to the next. The
 * state that clients read lives on the customer, while a separate dossier holds codes, bindings, a
 * photo and an answer still awaited. Changes are partial records merged into the state, either at
 * once or when stateOf finds that an awaited one is due. Verdicts and ready-made situations are
 * tables of such changes.
 */
import type { IdentState } from '@/api'
import { Refusal, keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'

type Change = Partial<IdentState>

/** What the server knows of an application beyond the state that the client reads. */
interface Dossier {
  /** What the payment centre or the state services are about to answer. */
  awaited?: { at: number; change: Change } | undefined
  /** The number that a code was last sent to. */
  phone?: string
  codesSent: number
  /**
   * Starts at minus infinity, so however long the required pause between codes is, it has passed
   * before the first one.
   */
  lastCodeAt: number
  acceptedVersions?: string
  bindings: number
  photo?: { id: string; type: string; bytes: Buffer } | undefined
}

/**
 * The dossier sits in a holder so that putInto can swap it for a new one. Code that keeps an old
 * dossier across that call would write to one that nobody reads.
 */
const dossiers = keptFor((_customer: Customer) => ({ current: newDossier() }))
const newDossier = (): Dossier => ({ codesSent: 0, lastCodeAt: -Infinity, bindings: 0 })

export const dossierOf = (customer: Customer) => dossiers(customer).current

export const done = { result: 'OK' }

/**
 * Merges in place: fields that are not named keep their values, so clearing one takes an explicit
 * null or false.
 */
export function change(customer: Customer, fields: Change): void {
  Object.assign(customer.identification, fields)
}

/** Other companies answer within a few seconds, which is the pace at which the client asks. */
export function changeSoon(customer: Customer, world: World, fields: Change): void {
  // No timer runs; stateOf applies the change once it is due. There is room for one, so a second
  // call before then replaces the first.
  dossierOf(customer).awaited = { at: world.now() + 4000, change: fields }
}

const blank = {
  identificationStatusOrder: null,
  form: null,
  esiaLoginData: null,
  manualCustomerData: null,
  simpleIdentDefaultType: null,
  tsupis1CustomerError: null,
  esiaResultPending: false,
} satisfies Change

export function stateOf(customer: Customer, world: World): Change {
  const dossier = dossierOf(customer)
  // An answer asked for at 10,000 ms is due at 14,000: a read at 13,999 still gives the old state.
  // Whatever reads customer.identification directly sees the change only after a call of stateOf.
  if (dossier.awaited && dossier.awaited.at <= world.now()) {
    change(customer, dossier.awaited.change)
    dossier.awaited = undefined
  }
  // Worked out after the awaited change, which may have just set the status.
  const isIdentBarVisible = customer.identification.identificationStatus !== 'COMPLETE'
  // Later spreads win: blank only fills in fields that the customer's state lacks.
  return { ...blank, isIdentBarVisible, ...customer.identification }
}

/**
 * Also the base of the newcomer and identified states. It clears what an earlier attempt left
 * behind but does not touch manualCustomerData, which decide needs for the name.
 */
export const submitted = {
  identificationLevel: 'NONE',
  identificationStage: 'FORM_IS_SUBMITTED',
  identificationStatus: 'NEW',
  canGamble: false,
  gambleStatus: 'NONE',
  esiaLoginData: null,
  esiaResultPending: false,
  tsupis1CustomerError: null,
  isPassportExpired: false,
} satisfies Change

/** Refuses data from whoever must not hand any in now. */
export function checkMayApply({ identification }: Customer): void {
  const { identificationStage: stage, identificationStatus: status, isPassportExpired } = identification
  const isOpen = stage === 'FORM_NOT_INITIALIZED' || stage === 'FORM_NOT_SUBMITTED'
  const mayRenew = isPassportExpired || status === 'REJECTED_BY_TSUPIS' || status === 'REJECTED_BY_SUPPORT'
  // After a refusal the stage is still FORM_IS_SUBMITTED, so the status is what allows another
  // try. A phone that must be identified first blocks every case, even an open form.
  if ((isOpen || mayRenew) && identification.phoneIdentificationRequired !== 'YES') return
  throw new Refusal('WRONG_STAGE', { ru: 'Сейчас нельзя подать заявку', en: 'No application can be made now' })
}

/**
 * Still without permission to gamble and with the status NEW; each use below sets a status of its
 * own.
 */
const identified = { ...submitted, identificationLevel: 'SIMPLE', identificationStage: 'ALREADY_IDENTIFIED' } as const

/** What the review desk can say of an application. */
export const verdicts = {
  approve: {
    label: 'Approve',
    change: { ...identified, identificationStatus: 'CAN_GAMBLE', gambleStatus: 'CAN_GAMBLE', canGamble: true },
  },
  refuse: { label: 'Refuse (support)', change: { identificationStatus: 'REJECTED_BY_SUPPORT' } },
  refuseByCentre: { label: 'Refuse (payment centre)', change: { identificationStatus: 'REJECTED_BY_TSUPIS' } },
  askForDocuments: { label: 'Ask for documents', change: { identificationStatus: 'DOCUMENTS_REQUESTED' } },
  askForCall: { label: 'Ask for a call', change: { identificationStatus: 'WAITING_CALL' } },
  suspend: { label: 'Hold', change: { identificationStatus: 'SUSPENDED' } },
} satisfies Record<string, { label: string; change: Change }>

export function decide(customer: Customer, verdict: keyof typeof verdicts): void {
  // Verdicts other than approve leave the stage alone, so one can follow another. Approval ends
  // this by moving the stage to ALREADY_IDENTIFIED.
  if (customer.identification.identificationStage !== 'FORM_IS_SUBMITTED') {
    throw new Refusal('WRONG_STAGE', 'This customer has submitted no application.')
  }
  change(customer, verdicts[verdict].change)
  // A registration asks for no name: the account gets it from the approved data.
  const typed = customer.identification.manualCustomerData
  if (verdict === 'approve' && typed) {
    // An existing name is kept. Empty parts are left out before joining, so a missing middle name
    // leaves no extra space.
    customer.data['fullName'] ||= [typed.lastName, typed.firstName, typed.middleName].filter(Boolean).join(' ')
  }
  // The status screen leads to the form of documents, which must be on offer.
  if (verdict === 'askForDocuments') customer.data['showVerification'] = true
}

/**
 * Since changes only merge, a field that some situation sets must also have a start value here or
 * in blank. Otherwise it would linger when the customer is put into the next situation.
 */
const newcomer = {
  ...submitted,
  identificationStage: 'FORM_NOT_INITIALIZED',
  identificationStatus: null,
  blocked: false,
  incorrectType: null,
  confirmedPhoneAuth: false,
  phoneChangeAllowed: true,
  phoneIdentificationRequired: 'NO',
  tsupis2ErrorCode: null,
  tsupisBindingRequestStatus: 'NOT_CALLED',
  etsupisApiType: 'IAPI',
} satisfies Change
/**
 * The YES makes checkMayApply refuse an application until the phone is dealt with.
 */
const unchecked = { identificationStage: 'PHONE_NOT_VERIFIED', phoneIdentificationRequired: 'YES' } as const

/** Where a customer can be put, to see a screen or try a flow. Each begins from the newcomer. */
export const situations = {
  newcomer: { label: 'Not identified', change: {} },
  phoneIapi: { label: 'Phone not checked (IAPI)', change: unchecked },
  phoneBapi: { label: 'Phone not checked (BAPI, with binding)', change: { ...unchecked, etsupisApiType: 'BAPI' } },
  unknownWallet: { label: 'Wallet unknown: bind the phone again', change: { ...unchecked, tsupis2ErrorCode: '92' } },
  bindingPending: {
    label: 'An earlier identification is being bound',
    change: { identificationStage: 'EXISTING_IDENT_BINDING_PENDING' },
  },
  submitted: { label: 'Application submitted', change: submitted },
  refused: { label: 'Application refused by support', change: { ...submitted, ...verdicts.refuse.change } },
  refusedByCentre: {
    label: 'Application refused by the payment centre',
    change: { ...submitted, ...verdicts.refuseByCentre.change },
  },
  identified: { label: 'Identified', change: verdicts.approve.change },
  phoneOpen: {
    label: 'Identified, but the phone is not confirmed',
    change: { ...identified, identificationStatus: 'CANNOT_GAMBLE' },
  },
  heldBack: {
    label: 'Identified, waiting for the permission to bet',
    change: { ...identified, identificationStatus: 'CANNOT_GAMBLE', confirmedPhoneAuth: true },
  },
  locked: {
    label: 'Identified, then locked',
    change: {
      ...identified,
      identificationStatus: 'CANNOT_GAMBLE',
      gambleStatus: 'TEMPORARY_BLOCKED',
      blocked: true,
      incorrectType: 'LOCKED',
      confirmedPhoneAuth: true,
    },
  },
  outdated: {
    label: 'Data at the payment centre is out of date',
    change: { ...identified, identificationStatus: 'CANNOT_GAMBLE', blocked: true, incorrectType: 'SUSPEND' },
  },
  passportExpired: {
    label: 'Passport expired',
    change: { ...identified, identificationStatus: 'COMPLETE', isPassportExpired: true },
  },
  blocked: { label: 'Blocked by the payment centre', change: { tsupis2ErrorCode: '90' } },
  removed: { label: 'Removed by the payment centre', change: { tsupis2ErrorCode: '93' } },
  external: { label: 'Must register with the payment centre', change: {} },
} satisfies Record<string, { label: string; change: Change }>

/**
 * Can be called at any stage. The order of the spreads counts: the empty fields first, then the
 * newcomer, then what sets this situation apart.
 */
export function putInto(customer: Customer, situation: keyof typeof situations): void {
  // Dropping the old dossier also drops an awaited answer, which would otherwise arrive seconds
  // later and overwrite the chosen situation.
  dossiers(customer).current = newDossier()
  // Set on every call, so that leaving `external` switches it off again. This flag is all that
  // tells `external` from `newcomer`, as both have an empty change.
  customer.data['isHideSimpleIdent'] = situation === 'external'
  change(customer, { ...blank, ...newcomer, ...situations[situation].change })
}
