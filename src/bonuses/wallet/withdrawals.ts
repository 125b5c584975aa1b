import { withdrawBonusCBC, type WithdrawnBonus } from '@/api'
import { getApiClient } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { assertDone } from '@/core/app/ui-state/outcome'

/** A withdrawal of sport bonuses that has moved nothing is a failure. */
export function assertWithdrawn({ withdrawnAmount }: WithdrawnBonus): void {
  if (!withdrawnAmount) throw new Error(useI18n().$t('DUV2_SPORT_BONUS_EXCHANGE_ERROR_MESSAGE'))
}

export async function withdrawCasinoBonus(): Promise<void> {
  assertDone(await withdrawBonusCBC(getApiClient(), (data) => data.mutations.bonuses.withdrawBonus))
}
