import { RequestOrder } from '@/core/async'
import { computed, shallowRef } from 'vue'
import { usePaymentsModule } from '../store/payments.module'

/** The deposit address of a payment system, in the network that the customer has chosen. */
export function useCryptoNetwork(paymentSystemId: string) {
  const { state, actions, mutations } = usePaymentsModule()

  const loading = shallowRef(true)
  const hasError = shallowRef(false)
  const current = computed(() => state.cryptoNetwork?.current)
  const networks = computed(() => state.cryptoNetwork?.networks ?? [])

  /** What the customer has asked for, until its address is there. */
  const wanted = shallowRef<string>()
  const selectedNetwork = computed(() => wanted.value ?? current.value?.network ?? '')

  const loads = new RequestOrder()
  async function load(network?: string): Promise<void> {
    const isLast = loads.supersede()
    wanted.value = network
    loading.value = true
    try {
      await actions.loadCryptoNetwork({ paymentSystemId, network })
      if (!isLast()) return
      hasError.value = false
      wanted.value = undefined
    } catch (error) {
      if (!isLast()) return
      hasError.value = true
      // The application's error handler tells the customer.
      throw error
    } finally {
      if (isLast()) loading.value = false
    }
  }

  async function chooseNetwork(network: string): Promise<void> {
    if (network !== selectedNetwork.value) await load(network)
  }

  const retry = () => load(wanted.value)

  // Money that is sent to the address of the system before is lost.
  mutations.setCryptoNetwork(null)
  void load()

  return { loading, hasError, current, networks, selectedNetwork, chooseNetwork, retry }
}
