import { IdentificationStage } from '@/api'
import { noop } from '@/core/async'
import { useIdentificationStateStore } from './identificationState.store'

/**
 * An application whose answer is lost may have arrived, and then another try is refused: only the state tells.
 * Call this before the request, and what it gives after a failure.
 */
export function rememberApplication(): () => Promise<boolean> {
  const identification = useIdentificationStateStore()
  const before = identification.identificationState

  return async function hasGoneThrough() {
    // The customer is told of the application's failure, not of this one.
    await identification.initState({ force: true }).catch(noop)
    const stage = identification.identificationState?.identificationStage
    const status = identification.identificationState?.identificationStatus
    // Whoever was rejected, or renews a passport, applies from one of these stages.
    const hasMoved = stage !== before?.identificationStage || status !== before?.identificationStatus
    return (
      hasMoved && (stage === IdentificationStage.FORM_IS_SUBMITTED || stage === IdentificationStage.ALREADY_IDENTIFIED)
    )
  }
}
