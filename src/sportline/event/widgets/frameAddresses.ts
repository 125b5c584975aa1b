/*
 * Builds the query parameters with which each provider's widget is opened in a frame. Betgenius
 * and LSports have a URL template that is filled in and handed over whole as one parameter; the
 * tracker gets separate parameters and the name of a chosen entry. All three end in
 * `toFrameParameters`, so a provider URL is encoded once more there, on top of the encoding of the
 * values within it.
 */
import { IframeWidgetParam } from '@/core/app/ui-state/frame-widgets'
import type { LiveWidget } from '@/sportline/data'
import type { BetgeniusConfig, LSportsConfig, TrackerConfig } from './widgetConfigs'

type Value = string | null | undefined

/** Values are percent-encoded: an id with "&" in it must not add a parameter. */
export function fillUrlTemplate(template: string, values: Readonly<Record<string, string | undefined>>): string {
  // A name without a value keeps its placeholder. `Object.hasOwn` stops a name such as
  // `constructor` from finding an inherited member.
  return template.replace(/\$\{(\w+)\}/g, (placeholder, name: string) => {
    const value = Object.hasOwn(values, name) ? values[name] : undefined
    return value === undefined ? placeholder : encodeURIComponent(value)
  })
}

/** As `VIframe` takes them: one name each, encoded already. It leaves out the empty ones. */
function toFrameParameters(values: Partial<Record<IframeWidgetParam, Value>>): Record<string, string>[] {
  // Without `?? ''`, a missing value would be encoded as the text "undefined" or "null".
  return Object.entries(values).map(([name, value]) => ({ [name]: encodeURIComponent(value ?? '') }))
}

function getWidgetLocale({ customLang, widgetLocales }: NonNullable<BetgeniusConfig>, appLocale: string): string {
  // Only the wanted locale is normalised, "en_US" to "en-us"; the configured ones must already be
  // written in lower case with a hyphen to match.
  const wanted = (customLang || appLocale).replace('_', '-').toLowerCase()
  const entry = widgetLocales.find(({ locale }) => locale === wanted) ?? widgetLocales.find((one) => one.default)
  return entry?.locale ?? ''
}

/**
 * An empty list means there is no widget to open: the provider is inactive or has no URL.
 */
export function getBetgeniusParameters(config: BetgeniusConfig, widget: LiveWidget, appLocale: string) {
  if (!config?.active || !config.productionUrl) return []
  const url = fillUrlTemplate(config.productionUrl, {
    fixtureId: widget.id,
    locale: getWidgetLocale(config, appLocale),
  })
  return toFrameParameters({ [IframeWidgetParam.ENCODED_URL]: url })
}

export function getLSportsParameters(config: LSportsConfig, widget: LiveWidget, appLanguage: string) {
  if (!config?.productionUrl) return []
  // The parts are joined with "&", so the template has to bring its own "?" already.
  const parts = [
    fillUrlTemplate(config.productionUrl, { eventId: widget.id }),
    `language=${encodeURIComponent(config.customLang || appLanguage)}`,
    ...(widget.isVirtual ? ['virtual=true'] : []),
  ]
  return toFrameParameters({ [IframeWidgetParam.ENCODED_URL]: parts.join('&') })
}

/** The active entry of the widget's sport with the smallest order; of equal ones the first. */
export function chooseTrackerEntry(config: TrackerConfig, { sportFamily }: LiveWidget) {
  // `flatMap` filters and narrows `order` to a number in one step. It also makes a new array, so
  // sorting does not reorder the configuration. The stable sort settles ties, and no match gives
  // `undefined`.
  return (config?.widgets ?? [])
    .flatMap(({ active, sport, order, ...entry }) =>
      active && sport === sportFamily && order !== null ? { ...entry, order } : [],
    )
    .sort((one, other) => one.order - other.order)[0]
}

/**
 * Works without a configuration too: the id, type and app language are still given, and the other
 * values become empty.
 */
export function getTrackerParameters(config: TrackerConfig, widget: LiveWidget, appLanguage: string) {
  return toFrameParameters({
    [IframeWidgetParam.MATCH_ID]: widget.id,
    [IframeWidgetParam.TYPE]: widget.type,
    [IframeWidgetParam.NAME]: chooseTrackerEntry(config, widget)?.name,
    [IframeWidgetParam.LANGUAGE]: config?.customLang || appLanguage,
    [IframeWidgetParam.THEME]: config?.theme,
    [IframeWidgetParam.ENCODED_URL]: config?.productionUrl,
  })
}
