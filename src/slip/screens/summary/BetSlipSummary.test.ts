/*
 * Checks what the summary of the slip says and offers for each status, with translation keys
 * standing in for the texts. `mountSummary` sets up default limits and a router in memory, and
 * returns `read`, which gives an element's text with its white space evened out. The last test
 * covers the select for freebets by itself.
 */
import { SlipTypeId } from '@/api'
import { RouteName } from '@/core/routing'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { SlipSummaryStatus as Status } from '../../enums'
import { showKeysAsTexts } from '../testing/showKeysAsTexts'
import BetSlipSelect from './BetSlipSelect.vue'
import BetSlipSummary from './BetSlipSummary.vue'

type Props = Partial<InstanceType<typeof BetSlipSummary>['$props']>

// Returns a promise, so each test starts only after the keys have been loaded.
beforeEach(showKeysAsTexts)

async function mountSummary(props: Props) {
  const component = { render: () => null }
  const routes = [
    { path: '/', component },
    { path: '/terms/:cmsKey', name: RouteName.CMS_PROMO_TERMS, component },
  ]
  const router = createRouter({ history: createMemoryHistory(), routes })
  const summary = mount(BetSlipSummary, {
    props: { currencySymbol: '₽', minStake: 20, maxStake: 500, balance: 70, maxPrize: 230, ...props },
    global: { plugins: [router] },
  })
  await flushPromises()
  // Gives `undefined` when nothing matches and an empty string when the element is there without
  // text. The table below relies on the difference: a row without a third entry expects no alert
  // at all.
  const read = (selector: string) => summary.findAll(selector)[0]?.text().replaceAll(/\s+/g, ' ')
  return { summary, router, read }
}

it.each<[Props, string, string?]>([
  [{ warningMessage: 'Server' }, 'JSPBET_BETDET_MAX_WIN: 230 ₽'],
  [{ status: Status.DONE, warningMessage: 'Server' }, ''],
  [{ status: Status.WAITING, warningMessage: 'Server' }, 'Server'],
  [{ status: Status.LIMIT, isSyncInProgress: true, wrongBetMode: true }, 'DUV2_SYNCING_DATA'],
  [{ status: Status.NOT_ENOUGH_BALANCE }, 'JSP_FNGAMES_BALANCE_TEXT: 70 ₽', 'DUV2_STAKE_ABOVE_BALANCE'],
  [{ status: Status.ABOVE_MAXIMUM }, 'DUV2_SLIP_SUMMARY_ABOVE_MAXIMUM', 'DUV2_FROM 20 ₽ JSPBET_TILL 500 ₽'],
  [{ status: Status.BELOW_MINIMUM, maxStake: null }, 'DUV2_SLIP_SUMMARY_BELOW_MINIMUM', 'DUV2_FROM 20 ₽'],
  [{ status: Status.BELOW_MINIMUM, readyToDisplayErrors: false }, 'DUV2_SLIP_SUMMARY_BELOW_MINIMUM'],
])('%o: the status line says "%s"', async (...[props, statusLine, errorLine]) => {
  const { read } = await mountSummary(props)
  expect(read('[role=status]')).toBe(statusLine)
  expect(read('[role=alert]')).toBe(errorLine)
})

it('has no stake field for a bet mode that does not fit', async () => {
  const { summary } = await mountSummary({ wrongBetMode: true, betMode: SlipTypeId.SYSTEM })
  expect(summary.text()).toBe('DUV2_SLIP_UNAVAILABLE_SYSTEM')
})

// Only a disabled switch leads to the terms of the freebet, and only at the default status.
it.each([
  { freeBetSwitchDisabled: true, status: Status.DEFAULT, page: '/terms/first-bet' },
  { freeBetSwitchDisabled: true, status: Status.PRICES_CHANGED, page: '/' },
  { freeBetSwitchDisabled: false, status: Status.DEFAULT, page: '/' },
])('the freebet switch, disabled: $freeBetSwitchDisabled, leads to $page at $status', async ({ page, ...props }) => {
  const { summary, router } = await mountSummary({ ...props, showFreeBet: true, freeBetTermKey: 'first-bet' })
  await summary.get('.switch').trigger('click')
  await flushPromises()
  expect(router.currentRoute.value.path).toBe(page)
})

it('lets a freebet that was refused be picked again', async () => {
  const options = ['1', '2'].map((value) => ({ value, label: 'Gift', freeBetAmount: '500 ₽' }))
  const select = mount(BetSlipSelect, { props: { isFreebet: true, options, selectedValue: '1' } })
  await select.get('select').setValue('1')
  await select.get('select').setValue('2')
  await flushPromises()
  // Picking the value that is already selected reports nothing, so the one event belongs to "2".
  // The owner has not taken "2" over, so the field returns to "1", and choosing "2" again would be
  // a change once more.
  expect(select.emitted('change')).toEqual([[{ target: { name: 'slipSelect', value: '2' } }]])
  expect(select.get('select').element.value).toBe('1')
})
