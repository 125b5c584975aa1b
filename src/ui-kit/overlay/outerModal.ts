import { computed, onScopeDispose, shallowRef, type ComputedRef } from 'vue'

const containerId = 'outerModalContainer'

/** The modals on the screen that stand in no other modal, the top one last. */
const outerModals = shallowRef<readonly object[]>([])

/** The known id of the modal that takes inner ones. Several may be open, and an id has one owner: the top one. */
export function useOuterModalId(): ComputedRef<string | undefined> {
  const modal = {}
  outerModals.value = [...outerModals.value, modal]
  onScopeDispose(() => (outerModals.value = outerModals.value.filter((other) => other !== modal)))
  return computed(() => (outerModals.value.at(-1) === modal ? containerId : undefined))
}

/** The modal around an inner one; one that is mounted elsewhere belongs to the top one. */
export function findOuterModal(innerModal: Element | null): Element | null {
  return innerModal?.parentElement?.closest('.modal') ?? document.getElementById(containerId)
}
