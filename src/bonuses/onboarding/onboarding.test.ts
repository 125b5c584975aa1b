/*
 * Loads the onboarding items with and without slides in turn, against the test backend, to check
 * how the store merges them.
 */
import { expect, it } from 'vitest'
import { useBonusesInTests } from '../testing/bonusesForTests'
import { OnboardingId, useOnboardingStore } from './onboarding.store'

useBonusesInTests()

it('adds slides to an item and never takes them away', async () => {
  const onboarding = useOnboardingStore()
  const slidesOf = (id: OnboardingId) => onboarding.onboardingItems.get(id)?.slides
  await onboarding.getOnboarding({})
  await onboarding.getOnboarding({ onboardingId: OnboardingId.BONUSES, withSlides: true })
  // This answer carries no slides, so it must not replace the item that has them.
  await onboarding.getOnboarding({})
  expect(slidesOf(OnboardingId.BONUSES)).toHaveLength(3)
  expect(slidesOf(OnboardingId.ZARUVEZI)).toEqual([])
})
