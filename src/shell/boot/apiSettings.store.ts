/*
 * Asks the server how many operations fit in one batch, keeps the number in a store and hands it
 * to the API client, which queues by it.
 */
import { getApiSettings } from '@/api'
import { getApiClient } from '@/api/client'
import { useSyncState } from '@/core/app/stores/modules'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

export const useApiSettingsStore = defineStore('api-settings', () => {
  /** How many operations the server takes in one batch. */
  const graphqlBatchRequestsMaxSize = shallowRef(0)

  async function updateApiSettings() {
    const client = getApiClient()
    const settings = await getApiSettings(
      client,
      (data) => data.queries.system.apiSettings.getApiSettings,
      {},
      { silent: true },
    )
    // An unchanged size is not handed on again. The first answer is compared with the initial 0.
    if (settings.graphqlBatchRequestsMaxSize === graphqlBatchRequestsMaxSize.value) return
    graphqlBatchRequestsMaxSize.value = settings.graphqlBatchRequestsMaxSize
    client.setMaxBatchQueueSize(settings.graphqlBatchRequestsMaxSize)
  }
  useSyncState(updateApiSettings, 'api-settings')

  return { graphqlBatchRequestsMaxSize, updateApiSettings }
})
