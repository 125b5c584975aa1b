import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Which pages still wait for their first data. Later visits refresh in the background, without the loader. */
export const useRootNavigationStore = defineStore('root-navigation', () => {
  const isRouteContentLoading = ref<Record<string, boolean>>({})

  return {
    isRouteContentLoading,
    setOnlyFirstRouteContentLoading: (routeName: string) => void (isRouteContentLoading.value[routeName] ??= true),
    setRouteContentLoaded: (routeName: string) => void (isRouteContentLoading.value[routeName] = false),
  }
})
