/*
 * Sends the four writes that move or give up bonuses, all through one `moveOnce`, so that a
 * withdrawal also blocks a refusal while it runs. Each passes its request options on to the client
 * and then checks the answer, so an answer that says no rejects like a failed request.
 */
import {
  doRefuseBonus,
  doWithdrawAllSportBonuses as withdrawAll,
  doWithdrawSportBonus as withdrawOne,
  withdrawBonusCBC,
  type RefuseBonusRequest,
  type WithdrawnBonus,
} from '@/api'
import { getApiClient } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { assertDone, createRefusal } from '@/core/app/ui-state/outcome'
import { defineStore } from 'pinia'
import { useMoveOnce } from '../shared/useMoveOnce'

/** A withdrawal of sport bonuses that has moved nothing is a failure. */
function assertWithdrawn(answer: WithdrawnBonus): WithdrawnBonus {
  // Zero and an absent amount are both refused here, so callers that get an answer can rely on an
  // amount that is not 0.
  if (!answer.withdrawnAmount) throw createRefusal(useI18n().$t('DUV2_SPORT_BONUS_EXCHANGE_ERROR_MESSAGE'))
  return answer
}

/** Moves bonuses to the main balance, or gives them up, from whichever page. Each gives nothing while another moves. */
export const useBonusTransfersStore = defineStore('bonus-transfers', () => {
  const { moveOnce } = useMoveOnce('bonus-transfers')
  const client = getApiClient()

  return {
    // The campaign is part of the subject: after a lost answer for campaign 7, a try for campaign
    // 8 is a different write and no repeat. Withdrawing all has the bare subject `sport`, apart
    // from both.
    withdrawSportBonus: (campaignId: number) =>
      moveOnce(`sport ${campaignId}`, (once) => {
        const input = { options: { campaignId } }
        return withdrawOne(client, (data) => data.mutations.bonuses.withdrawSportBonus, input, once).then(
          assertWithdrawn,
        )
      }),

    withdrawAllSportBonuses: () =>
      moveOnce('sport', (once) =>
        withdrawAll(client, (data) => data.mutations.bonuses.withdrawAllSportBonuses, {}, once).then(assertWithdrawn),
      ),

    withdrawCasinoBonus: () =>
      moveOnce('casino', (once) =>
        withdrawBonusCBC(client, (data) => data.mutations.bonuses.withdrawBonus, {}, once).then(assertDone),
      ),

    // Type and id together name the refusal, so equal ids of different types are not taken for the
    // same write.
    refuseBonus: (options: RefuseBonusRequest) =>
      moveOnce(`refusal ${options.campaignType} ${options.bonusId}`, (once) =>
        doRefuseBonus(client, (data) => data.mutations.bonuses.refuseBonus, { options }, once).then(assertDone),
      ),
  }
})
