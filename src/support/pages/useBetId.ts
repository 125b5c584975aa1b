import { isString } from '@/core/guards'
import { computed } from 'vue'
import { useRoute } from 'vue-router'

/** The account history opens support about one bet; the chat and the e-mail form pass it on. */
export function useBetId() {
  const route = useRoute()
  return computed(() => [route.query['betId']].flat().find(isString))
}
