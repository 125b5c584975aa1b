import { AppBusEvent, useEventBusSubscription, useEventsBus } from '@/core/bus'
import { onMounted, shallowReadonly, shallowRef } from 'vue'
import { DisplayPriority, useDisplayQueueStore } from './displayQueue.store'

const hideEventName = 'notification:hide'

/** Keeps a notice hidden until it has its turn. `giveWay` hands the place on to the next one. */
export function useDisplayPermission(uniqueId: string, priority = DisplayPriority.Normal) {
  const queue = useDisplayQueueStore()
  const isHidden = shallowRef(true)

  onMounted(async () => {
    await queue.request(uniqueId, priority)
    isHidden.value = false
  })
  useEventBusSubscription(AppBusEvent.CUSTOM_EVENT, ({ name }) => {
    if (name === hideEventName) queue.release()
  })

  return {
    isHidden: shallowReadonly(isHidden),
    giveWay: () => useEventsBus().emit(AppBusEvent.CUSTOM_EVENT, { name: hideEventName }),
  }
}
