/*
 * Checks the parameters built for the three widget providers: the choice of locale, the encoding
 * of ids and the choice of tracker entry. The Betgenius and LSports tests unwrap the provider's
 * URL from its frame parameter, while the tracker test goes on to the finished frame address.
 */
import { SportWidgetType } from '@/sportline/data'
import { buildFrameAddress } from '@/ui-kit/media/frameAddress'
import { expect, it } from 'vitest'
import { getBetgeniusParameters, getLSportsParameters, getTrackerParameters } from './frameAddresses'

const widget = { id: '42', type: SportWidgetType.SPORTRADAR, sportFamily: 'Soccer', isVirtual: false }
const common = { active: true, customLang: null, iframeUrl: undefined, activeSports: null }
/**
 * Undoes the outer encoding only, the one that wraps the whole URL as a parameter. The encoding of
 * an id inside it stays visible.
 */
const providerUrlOf = ([parameter]: Record<string, string>[]) => decodeURIComponent(parameter?.['url'] ?? '')

// "en_US" becomes "en-us", which is not listed, so the default "en-gb" is taken. An own language
// goes before that of the app.
it.each([
  { app: 'ru_RU', customLang: null, locale: 'ru-ru' },
  { app: 'en_US', customLang: null, locale: 'en-gb' },
  { app: 'ru_RU', customLang: 'it_IT', locale: 'it-it' },
])('asks Betgenius for $locale in $app with the own language $customLang', ({ app, customLang, locale }) => {
  const widgetLocales = [{ locale: 'ru-ru' }, { locale: 'en-gb', default: true }, { locale: 'it-it' }]
  // In single quotes, so the placeholders reach the code as plain text. `other` has no value and
  // must stay as written.
  const productionUrl = 'https://p.example/${fixtureId}?l=${locale}&x=${other}'
  const config = { ...common, customLang, productionUrl, widgetLocales, widgetStyles: null }
  expect(providerUrlOf(getBetgeniusParameters(config, widget, app))).toBe(
    `https://p.example/42?l=${locale}&x=\${other}`,
  )
})

it('lets no id add a parameter to the LSports URL', () => {
  const config = { ...common, productionUrl: 'https://p.example/?id=${eventId}' }
  // Were the id put in raw, "&a=2" would become a parameter of its own.
  expect(providerUrlOf(getLSportsParameters(config, { ...widget, id: '4&a=2', isVirtual: true }, 'en'))).toBe(
    'https://p.example/?id=4%26a%3D2&language=en&virtual=true',
  )
})

it("names the first active tracker entry of the smallest order for the event's sport, and no empty parameter", () => {
  const entry = (name: string, order: number | null, own = {}) => ({
    active: true,
    sport: 'Soccer',
    name,
    order,
    config: '{}',
    ...own,
  })
  // Three entries drop out: one without an order, one inactive and one of another sport. Of those
  // left, "first" and "second" share order 1, and the earlier wins.
  const widgets = [
    entry('unordered', null),
    entry('off', 0, { active: false }),
    entry('tennis', 0, { sport: 'Tennis' }),
    entry('later', 2),
    entry('first', 1),
    entry('second', 1),
  ]
  const config = { ...common, theme: null, productionUrl: undefined, widgets, cssStyles: null }
  // Theme and URL have no value here, and the address leaves them out.
  expect(buildFrameAddress({ src: '/t', parameters: getTrackerParameters(config, widget, 'ru') })).toBe(
    'https://zarn.example/t?matchId=42&type=SPORTRADAR&name=first&lang=ru',
  )
})
