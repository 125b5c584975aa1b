/*
 * Joins the steps of identification into one area: the phone, personal data, passport, state
 * services and desk modules bring their own handlers, which are spread in here. What stays here is
 * the start, the finish and the withdrawal of an application. These three answer `done` even when
 * the customer's stage or status does not fit, and then change nothing.
 */
import type { Area, Call } from '../area.ts'
import { change, done, stateOf } from '../identification/application.ts'
import { deskRoutes, deskSection } from '../identification/desk.ts'
import { dropPhoto, passportMutations, passportRoutes } from '../identification/passport.ts'
import { personalDataMutations } from '../identification/personalData.ts'
import { phoneMutations } from '../identification/phone.ts'
import { stateServices } from '../identification/stateServices.ts'

export default {
  queries: {
    'identification.getState': ({ customer, world }: Call) => ({ identState: stateOf(customer, world) }),
    ...stateServices.queries,
  },
  mutations: {
    'identification.initIdentApp': ({ customer }: Call) => {
      // Only an application not yet begun moves on, so a repeated call cannot throw a later stage
      // back.
      if (customer.identification.identificationStage === 'FORM_NOT_INITIALIZED') {
        change(customer, { identificationStage: 'FORM_NOT_SUBMITTED' })
      }
      return done
    },
    'identification.finishApplication': ({ customer: { identification } }: Call) => {
      // CAN_GAMBLE is the one status that becomes COMPLETE.
      if (identification.identificationStatus === 'CAN_GAMBLE') identification.identificationStatus = 'COMPLETE'
      return done
    },
    // Withdraws an application; an identification that was granted stays.
    'identification.reset': ({ customer }: Call) => {
      // Only a submitted form is withdrawn; its stage and status go back to the start, and the
      // passport photo goes with them.
      if (customer.identification.identificationStage === 'FORM_IS_SUBMITTED') {
        change(customer, { identificationStage: 'FORM_NOT_INITIALIZED', identificationStatus: null })
        dropPhoto(customer)
      }
      return done
    },
    ...phoneMutations,
    ...personalDataMutations,
    ...passportMutations,
    ...stateServices.mutations,
  },
  routes: { ...passportRoutes, ...stateServices.routes, ...deskRoutes },
  outside: stateServices.outside,
  sections: [deskSection],
} satisfies Area
