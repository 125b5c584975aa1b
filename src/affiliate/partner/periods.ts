import type { Translate } from '@/core/app/i18n'
import { padZero } from '@/core/utils/date'
import type { SelectOption } from '@/forms/inputs/select/selectProps'

/** Besides these, a period can be a calendar month: "m04/2024". */
export enum AffiliateDateRange {
  OneDay = '1',
  ThreeDays = '3',
  SevenDays = '7',
  FifteenDays = '15',
  ThirtyDays = '30',
}

const labelKeys: Record<AffiliateDateRange, string> = {
  [AffiliateDateRange.OneDay]: 'DUV2_DATE_RANGE_FILTER_FORTODAY',
  [AffiliateDateRange.ThreeDays]: 'DUV2_DATE_RANGE_FILTER_LAST3DAYS',
  [AffiliateDateRange.SevenDays]: 'DUV2_DATE_RANGE_FILTER_LAST7DAYS',
  [AffiliateDateRange.FifteenDays]: 'DUV2_DATE_RANGE_FILTER_LAST15DAYS',
  [AffiliateDateRange.ThirtyDays]: 'DUV2_DATE_RANGE_FILTER_LAST30DAYS',
}

export function getDaysOption(range: AffiliateDateRange, $t: Translate): SelectOption {
  return { value: range, label: $t(labelKeys[range]) }
}

/** The five ranges of days, then the three months before this one. */
export function getDateRangeFilterOptions($t: Translate, today = new Date()): SelectOption[] {
  const months = [1, 2, 3].map((monthsAgo) => {
    // From the 1st: a month before the 31st may not exist.
    const first = new Date(today.getFullYear(), today.getMonth() - monthsAgo, 1)
    const month = first.getMonth() + 1
    const year = first.getFullYear()
    return { value: `m${padZero(month)}/${year}`, label: `${$t('DUV2_DATE_RANGE_FILTER_PERMONTH')} ${month}/${year}` }
  })
  return [...Object.values(AffiliateDateRange).map((range) => getDaysOption(range, $t)), ...months]
}
