import type { NavigationItem } from '@/core/app/stores/navigation'
import { computed, onScopeDispose, shallowRef } from 'vue'
import { useRouter } from 'vue-router'

function hasDescendant({ children = [] }: NavigationItem, test: (item: NavigationItem) => boolean): boolean {
  return children.some((child) => test(child) || hasDescendant(child, test))
}

/** Which top-level item is marked: that of the open page, or from a tap until its navigation ends, the tapped one. */
export function useActiveTab(getItems: () => readonly NavigationItem[]) {
  const router = useRouter()
  const tappedRoute = shallowRef<string>()
  /** Of several items that hold a page, the one that was active last stays active. */
  let rememberedId: string | undefined

  const markedRoute = computed(() => tappedRoute.value ?? router.currentRoute.value.name)

  const activeId = computed(() => {
    const leadsThere = ({ routeName }: NavigationItem) => routeName !== undefined && routeName === markedRoute.value
    const holders = getItems().filter((item) => hasDescendant(item, leadsThere))
    const active = holders.find(({ id }) => id === rememberedId) ?? holders[0] ?? getItems().find(leadsThere)
    rememberedId = active?.id ?? rememberedId
    return active?.id ?? ''
  })

  // Also after a failed navigation, whose tab would otherwise stay marked and ignore the next tap.
  const followRoute = () => void (tappedRoute.value = undefined)
  onScopeDispose(router.afterEach(followRoute))
  onScopeDispose(router.onError(followRoute))

  return {
    activeId,
    findTopItem: (id: string) => getItems().find((item) => item.id === id || hasDescendant(item, (it) => it.id === id)),
    isMarked: ({ routeName }: NavigationItem) => routeName === markedRoute.value,
    mark: ({ routeName }: NavigationItem) => void (tappedRoute.value = routeName),
  }
}
