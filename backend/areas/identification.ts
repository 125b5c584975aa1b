import type { IdentState } from '@/api'
import type { Area, Call } from '../area.ts'

export default {
  queries: {
    'identification.getState': ({ customer }: Call): { identState: Partial<IdentState> } => ({
      identState: {
        identificationStatusOrder: null,
        isIdentBarVisible: customer.identification.identificationStatus !== 'COMPLETE',
        form: null,
        esiaLoginData: null,
        manualCustomerData: null,
        simpleIdentDefaultType: null,
        tsupis1CustomerError: null,
        esiaResultPending: false,
        ...customer.identification,
      },
    }),
  },
  mutations: {
    'identification.finishApplication': ({ customer: { identification } }: Call) => {
      if (identification.identificationStatus === 'CAN_GAMBLE') identification.identificationStatus = 'COMPLETE'
      return { result: 'OK' }
    },
    // Withdraws an application; an identification that was granted stays.
    'identification.reset': ({ customer: { identification } }: Call) => {
      if (identification.identificationStage === 'FORM_IS_SUBMITTED') {
        identification.identificationStage = 'FORM_NOT_INITIALIZED'
        identification.identificationStatus = null
      }
      return { result: 'OK' }
    },
  },
} satisfies Area
