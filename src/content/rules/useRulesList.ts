import { useAppRouter } from '@/core/app/stores/router'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { computed, nextTick, shallowReactive, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useRulesModule } from './rules.module'
import type { RuleAddress } from './rulesTree'

/** The id of a rule's row in the document. */
export const coverIdOf = (sectionId: string, ruleId: string) => `${sectionId}_${ruleId}`

/** The category in the address, and which of its rules are open. */
export function useRulesList() {
  const route = useRoute()
  const router = useAppRouter()
  const { getters } = useRulesModule()

  const address = computed<RuleAddress>(() => route.params)
  const ruleCategory = computed(() => getters.getNavigation.find(({ id }) => id === address.value.levelOneId))
  /** By the rule's id: a refresh of the tree, or a look at another category, closes nothing. */
  const openedRules = shallowReactive(new Map<string, boolean>())

  const openedRuleById = (id: string) => openedRules.get(id) ?? false
  const toggleRuleById = (id: string, isOpen: boolean) => void openedRules.set(id, isOpen)

  function onRouteChange() {
    const { levelThreeId } = address.value
    if (levelThreeId) toggleRuleById(levelThreeId, true)
  }
  // Another category, or an address that was completed only after the page had opened.
  watch([() => address.value.levelOneId, () => Boolean(address.value.levelThreeId)], onRouteChange, { immediate: true })

  async function doRuleRedirect(levelTwoId: string, levelThreeId: string) {
    const params = { ...address.value, levelTwoId, levelThreeId }
    // A new address would else send the page to its top, away from the rule that has been tapped.
    await router.push({ name: RouteName.RULES, params, replace: true }, { saveScrollPosition: true })
  }

  async function scrollToCover(sectionId: string, ruleId: string) {
    await nextTick()
    if (ruleId !== address.value.levelThreeId) return
    try {
      const target = { id: coverIdOf(sectionId, ruleId), inModal: false, smooth: true }
      useEventsBus().emit(AppBusEvent.SCROLL_TO_ELEMENT_ID, target)
    } catch (error) {
      logger.error(`Couldn't scroll to position: ${String(error)}`)
    }
  }

  return { ruleCategory, openedRuleById, toggleRuleById, doRuleRedirect, scrollToCover }
}
