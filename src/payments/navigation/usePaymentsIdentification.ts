/*
 * Turns the phase of the identification into a translated notice with one button, and carries out
 * what that button asks for. The button's id links the two halves: it is chosen by phase in the
 * computed properties and comes back through the click handler. The notice follows changes of the
 * phase and of the customer's phone number.
 */
import { computed } from 'vue'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { StringUtils } from '@/core/utils/text'
import { useCustomerDataStore } from '@/customer/session'
import {
  describeObstacle,
  IdentificationLoadPageParameter,
  type IdentificationPhase,
  useIdentificationState,
  useIdentifiedUser,
} from '@/identification'
import type { VButtonProps } from '@/ui-kit/base/VButtonProps'
import { ButtonKind } from '@/ui-kit/enums'
import { IdentificationStatusButtonId } from '../records'

/**
 * What a list needs to draw the notice. The id of a button is what the click handler expects back.
 */
export interface IdentificationStatusProperties {
  title: string
  /** May hold markup. */
  text?: string | undefined
  cmsKey?: string | undefined
  buttonsProperties: readonly (VButtonProps & { id: IdentificationStatusButtonId })[]
}

/**
 * Phases that are not listed here get RETRY.
 */
const buttonIds: Partial<Record<IdentificationPhase, IdentificationStatusButtonId>> = {
  InProgress: IdentificationStatusButtonId.CHECK_STATUS,
  Blocked: IdentificationStatusButtonId.CLOSE,
  RemovedAccount: IdentificationStatusButtonId.TO_SUPPORT,
}

/** What the lists show in place of their systems while the customer may not pay yet. */
export function usePaymentsIdentification() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const { identificationPhase } = useIdentifiedUser()
  const { setIdentificationLoadPageParameters } = useIdentificationState()

  const identificationStatusProperties = computed((): IdentificationStatusProperties => {
    const { title, text, cmsKey, button, icon } = describeObstacle(identificationPhase.value)
    const id = buttonIds[identificationPhase.value] ?? IdentificationStatusButtonId.RETRY
    // The phone number is offered to each title as `mobile`, with characters that keep it from
    // breaking across lines. A missing text stays missing instead of being translated.
    return {
      title: $t(title, { mobile: StringUtils.useUnbreakableCharacters(customer.phoneDecodedString) }),
      text: text && $t(text),
      cmsKey,
      buttonsProperties: [{ id, label: $t(button), iconName: icon, kind: ButtonKind.PRIMARY, fullWidth: true }],
    }
  })

  // CLOSE goes back and TO_SUPPORT leaves for support. CHECK_STATUS and RETRY both fall to the
  // last branch and open the identification.
  function onIdentificationStatusButtonClick(id: IdentificationStatusButtonId) {
    if (id === IdentificationStatusButtonId.CLOSE) router.back()
    else if (id === IdentificationStatusButtonId.TO_SUPPORT) void router.push({ name: RouteName.SUPPORT })
    else {
      // Set before the navigation, so that the page finds the parameter when it opens.
      setIdentificationLoadPageParameters([IdentificationLoadPageParameter.SkipInfo])
      void router.push({ name: RouteName.IDENTIFICATION })
    }
  }

  return { identificationStatusProperties, onIdentificationStatusButtonClick }
}
