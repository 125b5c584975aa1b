import { storeToRefs } from 'pinia'
import { getCurrentInstance, onActivated, onBeforeMount, onBeforeUnmount, onDeactivated } from 'vue'
import { useSeoMetaStorageStore, type LiveMetaParameters } from './seoMetaStorage.store'

/** Gives the page's title, tags and scripts the values that they name, for as long as the component is shown. */
export function useSeoMetaParameters(parameters: LiveMetaParameters) {
  const owner = getCurrentInstance()
  if (!owner) throw new Error('Component not initialized')
  const store = useSeoMetaStorageStore()
  const add = () => store.setMetaParameter(owner.uid, parameters)
  const remove = () => store.setMetaParameter(owner.uid)

  onBeforeMount(add)
  onActivated(add)
  onDeactivated(remove)
  onBeforeUnmount(remove)

  const { metaParameters } = storeToRefs(store)
  return { metaParameters }
}
