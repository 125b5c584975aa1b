/*
 * Loads the legal documents of the payment centre and the numbers of their versions into a store
 * module. A page calls initialRequests with a document type; that picks one of two fetches, which
 * asks the API and commits the document through a mutation. A failure is kept in the state as the
 * type alone and is also thrown on to the caller. The versions are fetched separately and take no
 * part in this record of failures.
 */
import {
  getTsupisLegalAgreementsVersions,
  getTsupisOfferAgreements,
  getTsupisPersonalDataAgreements,
  type GetTsupisLegalAgreementsVersionsData,
  type GetTsupisOfferAgreementsData,
} from '@/api'
import { getApiClient } from '@/api/client'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import { AppError } from '@/core/errors'
import { TsupisAgreementType } from './vocabulary'

export type AgreementVersions = GetTsupisLegalAgreementsVersionsData
type Agreement = GetTsupisOfferAgreementsData['offer']

class AcceptTsupisTermsState extends BaseModuleState {
  agreementVersions: AgreementVersions | null = null
  offerAgreement: Agreement = null
  personalDataAgreement: Agreement = null
  /** The document whose last load has failed. */
  failedType: TsupisAgreementType | null = null
}

class AcceptTsupisTermsMutations extends BaseModuleMutations<AcceptTsupisTermsState> {
  setAgreementVersions(versions: AgreementVersions): void {
    this.state.agreementVersions = versions
  }

  setOfferAgreement(agreement: Agreement): void {
    this.state.offerAgreement = agreement
  }

  setPersonalDataAgreement(agreement: Agreement): void {
    this.state.personalDataAgreement = agreement
  }

  setFailedType(type: TsupisAgreementType | null): void {
    this.state.failedType = type
  }
}

/** The payment centre's two documents. They are the same for everybody, so they outlive a session. */
class AcceptTsupisTermsActions extends BaseModuleActions<
  AcceptTsupisTermsState,
  BaseModuleGetters<AcceptTsupisTermsState>,
  AcceptTsupisTermsMutations
> {
  async fetchTsupisLegalAgreementsVersions(): Promise<void> {
    // Here the full data is switched off, while the two document loads below switch it on because
    // they need the text.
    const versions = await getTsupisLegalAgreementsVersions(
      getApiClient(),
      (data) => data.queries.registration.getLegalAgreement,
      { options: { fullData: false } },
    )
    this.mutations.setAgreementVersions(versions)
  }

  async fetchTsupisOfferAgreement(): Promise<void> {
    const { offer } = await getTsupisOfferAgreements(
      getApiClient(),
      (data) => data.queries.registration.getLegalAgreement,
      { options: { fullData: true } },
    )
    // A document that is missing or has an empty text counts as a failed load. The throw comes
    // before the mutation, so a document loaded earlier stays in the state.
    if (!offer?.text) throw new AppError()
    this.mutations.setOfferAgreement(offer)
  }

  async fetchTsupisPersonalDataAgreement(): Promise<void> {
    const { personalDataAgreement } = await getTsupisPersonalDataAgreements(
      getApiClient(),
      (data) => data.queries.registration.getLegalAgreement,
      { options: { fullData: true } },
    )
    if (!personalDataAgreement?.text) throw new AppError()
    this.mutations.setPersonalDataAgreement(personalDataAgreement)
  }

  /** The type comes from a route's meta, which may hold anything. */
  async initialRequests({ type }: { type: unknown }): Promise<void> {
    const { OFFER, PERSONAL_DATA } = TsupisAgreementType
    // Checked before the state is touched: an unknown type neither clears an earlier failure nor
    // records a new one. The check also narrows the type from unknown for the mutation in the
    // catch block.
    if (type !== OFFER && type !== PERSONAL_DATA) throw new Error('Unknown agreement type for load')
    // A repeated load starts without the mark of the last failure, so the mark returns only if
    // this load fails too.
    this.mutations.setFailedType(null)
    try {
      // The await has to stay inside the try block, since a promise returned without it would
      // reject past the catch and leave failedType null.
      await (type === OFFER ? this.fetchTsupisOfferAgreement() : this.fetchTsupisPersonalDataAgreement())
    } catch (error) {
      this.mutations.setFailedType(type)
      throw error
    }
  }
}

const acceptTsupisTermsModule = createStoreModule(
  {
    state: AcceptTsupisTermsState,
    getters: BaseModuleGetters<AcceptTsupisTermsState>,
    mutations: AcceptTsupisTermsMutations,
    actions: AcceptTsupisTermsActions,
  },
  'accept-tsupis-terms',
)

export type AcceptTsupisTermsContext = ContextOf<typeof acceptTsupisTermsModule>

export function useAcceptTsupisTermsModule(): AcceptTsupisTermsContext {
  return useStoreModule(() => acceptTsupisTermsModule)
}
