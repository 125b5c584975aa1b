import type { Translate } from '@/core/app/i18n'
import { MarketTypeSign, RunnerTag, type MarketType, type Runner } from '@/sportline/data'
import { selectMarketTypeForColumn, type MarketTypeSelectionSettings } from './marketColumn'

const symbols = {
  [RunnerTag.HOME]: '1',
  [RunnerTag.DRAW]: 'X',
  [RunnerTag.AWAY]: '2',
  [RunnerTag.HOMEDRAW]: '1X',
  [RunnerTag.HOMEAWAY]: '12',
  [RunnerTag.DRAWAWAY]: 'X2',
}

const translationKeys = {
  [RunnerTag.YES]: 'DUV2_MAIN_MARKET_YES',
  [RunnerTag.NO]: 'DUV2_MAIN_MARKET_NO',
  [RunnerTag.OVER]: 'DUV2_MAIN_MARKET_OVER',
  [RunnerTag.UNDER]: 'DUV2_MAIN_MARKET_UNDER',
  [RunnerTag.EVEN]: 'DUV2_MAIN_MARKET_EVEN',
  [RunnerTag.ODD]: 'DUV2_MAIN_MARKET_ODD',
}

/** An outcome that has a name short enough to stand above a price. */
export type ColumnLabel = keyof typeof symbols | keyof typeof translationKeys

const hasSymbol = (tag: RunnerTag): tag is keyof typeof symbols => tag in symbols
const isLabel = (tag: RunnerTag | undefined): tag is ColumnLabel => !!tag && (tag in symbols || tag in translationKeys)

export function getLabelText(label: ColumnLabel, $t: Translate): string {
  return hasSymbol(label) ? symbols[label] : $t(translationKeys[label])
}

/** The order to go by where the runners do not say who they are. */
function getUsualLabels(sign: MarketTypeSign, columns: number): readonly ColumnLabel[] {
  switch (sign) {
    case MarketTypeSign.HomeAway:
      return [RunnerTag.HOME, RunnerTag.AWAY]
    case MarketTypeSign.HomeDrawAway:
      return [RunnerTag.HOME, RunnerTag.DRAW, RunnerTag.AWAY]
    case MarketTypeSign.YesNo:
      return [RunnerTag.YES, RunnerTag.NO]
    case MarketTypeSign.UnderOver:
      return [RunnerTag.OVER, RunnerTag.UNDER]
    case MarketTypeSign.OddEven:
      return [RunnerTag.EVEN, RunnerTag.ODD]
    default:
      if (columns === 2) return getUsualLabels(MarketTypeSign.HomeAway, columns)
      return columns === 3 ? getUsualLabels(MarketTypeSign.HomeDrawAway, columns) : []
  }
}

/** The outcome of each column. The server decides which runner stands where, so the runners' own tags come first. */
export function getColumnLabels({
  sign,
  columns,
  columnTags = [],
}: Pick<MarketType, 'sign' | 'columns' | 'columnTags'>): readonly ColumnLabel[] {
  const usual = getUsualLabels(sign, columns || 3)
  const told = usual.map((_, column) => columnTags[column]).map((tag) => (isLabel(tag) ? tag : undefined))
  const known = told.filter(isLabel)
  if (new Set(known).size < known.length) return usual
  if (known.length === usual.length) return known

  // A column without a runner, or with one without tags, is the outcome that is left over.
  const leftOver = usual.filter((label) => !known.includes(label))
  if (known.length + leftOver.length > usual.length) return []
  return told.flatMap((label) => label ?? leftOver.splice(0, 1))
}

/** What a league's headline says of the selected column; `marketTypes` are those of the league. */
export function getHeadlineLabels(
  marketTypes: readonly MarketType[],
  { columns, selectedColumnId, selectedColumnSign }: MarketTypeSelectionSettings,
): readonly ColumnLabel[] {
  const type = selectMarketTypeForColumn({ columns, selectedColumnId, allMarketsTypes: marketTypes })
  if (type) return getColumnLabels(type)
  return selectedColumnSign ? getUsualLabels(selectedColumnSign, 3) : []
}

export interface RunnerPlace {
  runner: Runner | undefined
  /** The headline names another outcome here, so the button must name its own: by `label`, else by the runner's name. */
  isMislabelled?: boolean
  label?: ColumnLabel | undefined
}

/**
 * A headline goes by one event of its league, but another event may have its runners the other way round, or
 * fill the column with another market. Its prices then move under their own labels, as far as those are there.
 */
export function alignWithHeadline(
  slots: readonly (Runner | undefined)[],
  ownLabels: readonly ColumnLabel[],
  headlineLabels: readonly ColumnLabel[],
): RunnerPlace[] {
  if (headlineLabels.length === 0) return slots.map((runner) => ({ runner }))
  if (ownLabels.length === slots.length && ownLabels.every((label) => headlineLabels.includes(label)))
    return headlineLabels.map((label) => ({ runner: slots[ownLabels.indexOf(label)] }))
  return slots.map((runner, slot) => ({ runner, isMislabelled: true, label: ownLabels[slot] }))
}
