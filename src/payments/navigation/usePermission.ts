import { useIdentificationState, useIdentifiedUser } from '@/identification'

/** Whether the customer may pay. Only one whose data say no waits for the record of the identification. */
export function usePermission() {
  const { mayGamble } = useIdentifiedUser()
  const { waitForGettingIdentificationState } = useIdentificationState()

  return async function isPermitted(): Promise<boolean> {
    const record = waitForGettingIdentificationState()
    if (!mayGamble.value) await record
    return mayGamble.value
  }
}
