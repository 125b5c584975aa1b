/*
 * Checks when the bonuses page asks for its lists, for which kind, and whether a failure is told
 * aloud. The store's `fetchBonuses` is replaced by a spy, so each test decides how a load ends and
 * reads the calls as pairs of type and silence. Time is faked and moved by hand: polls are 1000 ms
 * apart and the re-fetch after a change waits 5 seconds.
 */
import { BonusCampaignType, type CustomerBonus, type RefusedBonus } from '@/api'
import { ApiConnectionError, GqlApiServiceError } from '@/api/client'
import { onPage } from '@/core/app/testing/onPage'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Deferred } from '@/core/async'
import { collectUnhandled } from '@/core/async/testing/collectUnhandled'
import { logger } from '@/core/logging'
import { beforeEach, expect, it, vi } from 'vitest'
import { useProfileBonusesStore } from './profileBonuses.store'
import { useBonusActions } from './useBonusActions'
import { useBonusRefresh } from './useBonusRefresh'

const { SPORT, EGS } = BonusCampaignType

beforeEach(async () => {
  await receiveSiteConfig({ bonuses: { bonusesPolling: 1000 }, bonusWallet: { delayBeforeNewBonusesListRequest: 5 } })
  vi.useFakeTimers()
})

/**
 * Mounts the refresh in a page of its own, showing the casino list unless told otherwise. Polling
 * begins only when a test calls `start`.
 */
function openPage(getShownType: () => BonusCampaignType | undefined = () => EGS) {
  const fetchBonuses = vi.spyOn(useProfileBonusesStore(), 'fetchBonuses').mockResolvedValue()
  const { page, used: refresh } = onPage(() => useBonusRefresh(getShownType))
  return { page, refresh, fetchBonuses }
}

it('starts no polling when the page was left before its first answer', async () => {
  const { page, refresh, fetchBonuses } = openPage()
  const answer = new Deferred()
  fetchBonuses.mockReturnValueOnce(answer.promise)
  const started = refresh.start()
  // Leaving while the first load is out means there is no interval yet to clear. `start` itself
  // must notice that the visit is over, or it would set one that nobody stops.
  page.unmount()
  answer.resolve()
  await started
  await vi.advanceTimersByTimeAsync(5000)
  expect(fetchBonuses).toHaveBeenCalledOnce()
})

it('polls the shown list after a failed first load, and never aloud', async () => {
  const { refresh, fetchBonuses } = openPage()
  fetchBonuses.mockRejectedValueOnce(new Error('No'))
  await expect(refresh.start()).rejects.toThrow('No')
  await vi.advanceTimersByTimeAsync(2000)
  // The first load asks for both kinds aloud. The polls after it name the shown type, which also
  // spares them the extra sport request that follows a failure of both.
  expect(fetchBonuses.mock.calls).toEqual([
    [undefined, false],
    [EGS, true],
    [EGS, true],
  ])
})

it('goes on asking for the sport bonuses while those of the casino cannot be had', async () => {
  const { refresh, fetchBonuses } = openPage(() => undefined)
  fetchBonuses.mockImplementation(async (type) => {
    if (type !== SPORT) throw new ApiConnectionError({ silent: true })
  })
  // Neither `start` nor the polls are awaited here, so their rejections would otherwise fail the
  // test run.
  await collectUnhandled(async () => {
    void refresh.start()
    await vi.advanceTimersByTimeAsync(1000)
    expect(fetchBonuses).toHaveBeenCalledWith(SPORT, true)
    // Else an empty list would say that there are none.
    expect(refresh.failure.value).toBeDefined()

    fetchBonuses.mockResolvedValue()
    // The first of these two polls still asks for sport separately, because the failure is only
    // cleared at its end. The second asks once, for both.
    await vi.advanceTimersByTimeAsync(2000)
    expect(fetchBonuses).toHaveBeenLastCalledWith(undefined, true)
  })
})

it('tells of a refusal once, also with lost polls in between', async () => {
  const { refresh, fetchBonuses } = openPage()
  await refresh.start()
  const refuse = () => new GqlApiServiceError({ extensions: { errorCode: 'CLOSED' }, silent: true })
  const lose = () => new ApiConnectionError({ silent: true })
  const answers = [lose(), refuse(), lose(), refuse()]
  for (const answer of answers) fetchBonuses.mockRejectedValueOnce(answer)
  const failures = await collectUnhandled(async () => {
    await vi.advanceTimersByTimeAsync(4000)
  })
  // Only the first refusal is made loud. The lost poll after it does not reset that memory; only a
  // successful load does, so the second refusal stays silent.
  expect(failures).toMatchObject([{ silent: true }, { silent: false }, { silent: true }, { silent: true }])
})

it('pauses between a change and the delayed re-fetch of its kind, and goes on when that fails', async () => {
  vi.spyOn(logger, 'info').mockReturnValue()
  const { refresh, fetchBonuses } = openPage()
  await refresh.start()
  fetchBonuses.mockClear().mockRejectedValueOnce(new Error('No'))
  const changed = refresh.refetchAfterChange(SPORT)
  // The polls due at 1000 to 4000 ms are skipped while the change waits. The sport re-fetch comes
  // at 5000 ms and fails, and the poll at 6000 ms shows that the pause was lifted all the same.
  await vi.advanceTimersByTimeAsync(4999)
  expect(fetchBonuses).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1001)
  await changed
  expect(fetchBonuses.mock.calls).toEqual([
    [SPORT, true],
    [EGS, true],
  ])
})

it('asks only for the kind of a refused bonus', async () => {
  const { refresh, fetchBonuses } = openPage()
  vi.spyOn(useProfileBonusesStore(), 'refuseBonus').mockResolvedValue({ result: 'OK' } as RefusedBonus)
  const { used: actions } = onPage(() => useBonusActions(refresh))
  void actions.refuse({ bonusId: 1, campaignType: SPORT } as CustomerBonus)
  const dialogs = useDialogsStore()
  const { dialog } = await vi.waitUntil(() => dialogs.currentDialog)
  dialogs.callAction(dialog.id, DialogAction.CONFIRM)
  await vi.waitUntil(() => fetchBonuses.mock.lastCall)
  // The page shows the casino list, yet the reload follows the type of the refused bonus.
  expect(fetchBonuses.mock.calls).toEqual([[SPORT, true]])
})

it('asks once for all bonuses that have ended, and rests before it asks again', async () => {
  const { page, refresh, fetchBonuses } = openPage()
  const end = () => refresh.refetchAfterEnd()
  // The first call sets a timer and the other nine find it set.
  for (let bonus = 0; bonus < 10; bonus++) end()
  await vi.advanceTimersByTimeAsync(0)
  expect(fetchBonuses).toHaveBeenCalledOnce()

  // Each answer names another end that has passed.
  fetchBonuses.mockImplementation(async () => end())
  // With the first request at 0 s, the rest of 10 seconds puts the next ones at 10 s and 20 s.
  // Within 25 s that makes three in all.
  end()
  await vi.advanceTimersByTimeAsync(25_000)
  expect(fetchBonuses).toHaveBeenCalledTimes(3)

  // The request due at 30 s is still waiting and must be cancelled with the page.
  page.unmount()
  await vi.advanceTimersByTimeAsync(25_000)
  expect(fetchBonuses).toHaveBeenCalledTimes(3)
})
