import { RouteName } from '@/core/routing'
import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { usePinCodeModule } from './pinCode.module'
import { PinCodeStep } from './PinCodeStep'
import { beginTemporarySession, endTemporarySession } from './temporarySession'
import { flowPages, useAbandonOnLeave } from './useAbandonOnLeave'

/** The ways in which the PIN screen leaves by itself. */
export function usePinCodeExits() {
  const router = useAppRouter()
  const history = useRouterStore()
  const pinCodeModule = usePinCodeModule()
  const { state, mutations, actions } = pinCodeModule

  /** The page that may now send what has waited for the PIN; it must be the very next one. */
  let returnedTo: string | undefined
  useAbandonOnLeave(pinCodeModule, (routeName) => routeName === returnedTo)

  async function handleClose() {
    const { routeFrom } = state
    mutations.setStep(null)
    mutations.setShowCompleteRegistrationFields(false)
    mutations.setRouteFrom(null)
    returnedTo = routeFrom?.name
    await (routeFrom ? router.replace(routeFrom) : router.closeModal())
  }

  async function handleCloseWithCleanData() {
    const { routeFrom } = state
    actions.abandon()
    await (routeFrom ? router.replace(routeFrom) : router.closeModal())
  }

  /** On to the page that the customer wanted as a guest, if there was one. */
  async function closeAfterLogin() {
    const wanted = history.getWantedRoute()
    await (wanted ? router.replace(wanted) : handleClose())
  }

  async function openRestorePage() {
    // A second tap would cancel the navigation of the first.
    if (!state.step) return
    const name = state.routeFrom ? RouteName.RESTORE_PIN_PROFILE : RouteName.RESTORE_PIN
    const here = router.getName()
    const interrupted = state.step === PinCodeStep.COUNTDOWN ? state.prevStep : state.step
    beginTemporarySession()
    mutations.setStep(null)
    try {
      // At a login it takes the PIN screen's place: on the way back nobody asks for that PIN any more.
      await (state.routeFrom ? router.push({ name }) : router.replace({ name }))
    } catch (error) {
      // Without a connection the page may not open: the customer stays, and can go on.
      if (router.getName() === here) mutations.setStep(interrupted)
      throw error
    } finally {
      if (router.getName() === name) endTemporarySessionOnLeave()
      else endTemporarySession()
    }
  }

  /** It outlives this screen: a guest must not look logged in on any page outside the flow. */
  function endTemporarySessionOnLeave() {
    const stop = router.afterEach(() => {
      if (flowPages.includes(router.getName() ?? '')) return
      stop()
      endTemporarySession()
    })
  }

  return { handleClose, handleCloseWithCleanData, closeAfterLogin, openRestorePage }
}
