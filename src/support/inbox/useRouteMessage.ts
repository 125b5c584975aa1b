import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { useInboxStore } from './inbox.store'

/** The message that the details page's URL names, looked up anew whenever the inbox changes. */
export function useRouteMessage() {
  const route = useRoute()
  const inbox = useInboxStore()
  return computed(() => {
    const { id = '', source = '' } = route.params
    return inbox.messageByIdAndSource({ id: String(id), source: String(source) })
  })
}
