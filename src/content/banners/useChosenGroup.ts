import { Timer } from '@/core/async'
import { useDeactivatedFlag } from '@/core/utils/dom'
import { onScopeDispose, shallowReadonly, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useBannersStore } from './banners.store'
import { chooseGroup, type BannerPlace } from './chooseGroup'

/** A page that slides in takes 300 ms to cover the old one, whose banner stays until then. */
const overlayTime = 310

/** The group that a section shows: drawn anew with every page, and with every load of the banners. */
export function useChosenGroup(getPlace: () => BannerPlace) {
  const store = useBannersStore()
  const route = useRoute()
  const isDeactivated = useDeactivatedFlag()

  const draw = () => chooseGroup(store.bannerGroups, getPlace(), route, Math.random())
  // Before the first drawing, so that the page has its full height when its scroll position is restored.
  const currentGroup = shallowRef(draw())

  function choose() {
    if (!isDeactivated.value) currentGroup.value = draw()
  }

  let delayedChoice = 0
  watch([() => store.bannerGroups, isDeactivated], choose)
  watch(
    () => route.fullPath,
    () => {
      Timer.clearTimeout(delayedChoice)
      if (route.meta['transition'] === 'overlay-in') delayedChoice = Timer.setTimeout(choose, overlayTime)
      else choose()
    },
  )
  onScopeDispose(() => Timer.clearTimeout(delayedChoice))

  return { currentGroup: shallowReadonly(currentGroup) }
}
