import { shallowReadonly, shallowRef } from 'vue'

/** The customer marks favourite games for removal; the marks are reported when the editing ends. */
export function useEditMode(onDelete: (gameIds: readonly string[]) => void) {
  const isEdit = shallowRef(false)
  const gameIdsToRemove = shallowRef<readonly string[]>([])

  function onEditClick(): void {
    if (gameIdsToRemove.value.length > 0) onDelete(gameIdsToRemove.value)
    gameIdsToRemove.value = []
    isEdit.value = !isEdit.value
  }

  function toggleMark(gameId: string): void {
    const marked = gameIdsToRemove.value
    gameIdsToRemove.value = marked.includes(gameId) ? marked.filter((id) => id !== gameId) : [...marked, gameId]
  }

  return { isEdit: shallowReadonly(isEdit), gameIdsToRemove: shallowReadonly(gameIdsToRemove), onEditClick, toggleMark }
}
