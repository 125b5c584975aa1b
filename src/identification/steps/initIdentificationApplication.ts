import { initIdentApp } from '@/api'
import { getApiClient } from '@/api/client'

/** Opens the customer's application on the server. The caller reloads the state. */
export async function initIdentificationApplication(): Promise<void> {
  await initIdentApp(getApiClient(), (data) => data.mutations.identification.initIdentApp)
}
