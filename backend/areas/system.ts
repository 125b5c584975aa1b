/*
 * Gives the client what it needs to start and run: root settings, navigation, translations,
 * validation schemas and the site's configuration, besides language, cookies, a log and the
 * server's time. Most answers begin with a demo file and have the state of the world or the
 * session laid over them. The cookies live in the session's own map, which links setDowntimeShown
 * to the flag that siteConfig reports. Navigation and translations draw on the same file of texts.
 */
import type {
  ChangeLanguageRequest,
  GetRootSettingsData,
  SetCookieRequest,
  SetDowntimeShownRequest,
  TranslationBundleByKeysInput,
  ValidationSchemaInput,
} from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { runningPromotionsOf } from '../bonuses/promotions.ts'
import { maxBatchSize } from '../answering/batches.ts'
import type { Text } from '../demo.ts'
import { formSchemas } from '../entrance/formSchemas.ts'
import { esiaConfig } from '../identification/stateServices.ts'
import { hasDeposited } from '../payments/book.ts'
import { singleSignOn } from '../entrance/singleSignOn.ts'
import { identityServiceAddress } from '../verification/identityService.ts'
import type { World } from '../world.ts'

/**
 * The keys are the two-letter codes that changeLanguage cuts from the language tag, so a new
 * language needs its key in lower case.
 */
const languages = {
  ru: { currentLanguageTag: 'ru_RU', currentLang: 'ru', urlLocale: '' },
  en: { currentLanguageTag: 'en_US', currentLang: 'en', urlLocale: '' },
}

/**
 * Names just the parts of the file that siteConfig rebuilds; the other members pass through its
 * spread untouched.
 */
interface SiteConfig {
  identification: object
  payments: object
  downtime: { interval: { to: number } }
}
interface NavigationItem {
  id: string
  props?: { type?: string }
  caption?: string
  children?: NavigationItem[]
}
interface NavigationFile {
  captions: Record<string, string>
  lists: Record<string, NavigationItem[]>
}

export default {
  queries: {
    'system.rootSettings': ({ session, world, language }: Call): GetRootSettingsData => ({
      ctag: '1',
      staticCdnUrl: '',
      imageCdnUrl: '',
      defaultModuleUpdateInterval: 60_000,
      defaultUICurrency: 'RUB',
      ssoServerUrl: singleSignOn(world).isOn ? '{origin}/sso/' : '',
      isCustomerLoggedIn: session.customer !== undefined,
      moduleUpdateIntervals: [],
      isNT: world.isDeveloper,
      countryCode: 'RU',
      skin: 'default',
      // The texts may be in another language than the build.
      formatMoneyLocale: language,
      desktopScreenMinWidth: 0,
    }),

    'system.apiSettings.getApiSettings': () => ({ graphqlBatchRequestsMaxSize: maxBatchSize }),

    // The client's own table of routes holds; the server overrides nothing.
    'system.getRouting': () => ({ result: 'OK', routing: '[]' }),

    'system.getNavigation': ({ input, demo, session, world, language }: Call<{ list: string[] }>) => {
      const { captions, lists } = demo<NavigationFile>('navigation')
      // The navigation file's own caption wins, then the general text in the call's language, and
      // at last the key itself, so that a missing caption shows up as its key.
      const captionOf = (key: string) => captions[key] ?? textsOf(world)[key]?.[language] ?? key
      const own = runningPromotionsOf(world, session.customer).map(({ actionUrl }) => ({ id: actionUrl }))
      // Only the top items of a list are looked at: a CUSTOMER item deeper down keeps the children
      // from the file.
      const withOwnPromotions = (item: NavigationItem) =>
        item.props?.type === 'CUSTOMER' ? { ...item, children: own } : item
      // An unknown list id yields an empty list instead of an error. The promotions go in before
      // the captions, so they pass through withCaptions as well.
      const navigation = input.list.map((id) => [id, withCaptions((lists[id] ?? []).map(withOwnPromotions), captionOf)])
      return { navigation: JSON.stringify(Object.fromEntries(navigation)) }
    },

    'system.getTranslationBundleByKeys': ({ input, world, language }: Call<TranslationBundleByKeysInput>) => {
      const texts = textsOf(world)
      // The own-property test keeps a key such as "constructor" from finding what every object
      // inherits. Unknown keys are left out of the answer, not returned empty.
      const known = input.keys.flatMap((key) => (Object.hasOwn(texts, key) ? [{ key, text: texts[key] }] : []))
      return { translations: known.map(({ key, text }) => ({ key, value: text?.[language] })) }
    },

    // An open form takes whatever is typed; a form with rules of its own has them in `formSchemas`.
    'system.schemaContent': ({ input }: Call<ValidationSchemaInput>) => ({
      content: JSON.stringify(formSchemas[input.schema] ?? { type: 'object' }),
    }),

    'system.siteConfig': async ({ demo, session, world }: Call) => {
      const config = demo<SiteConfig>('site-config')
      const { customer } = session
      // The cookie holds the end of the downtime that was shown. A downtime with another end no
      // longer matches it, so its notice counts as unseen.
      const shown = session.cookies.get(downtimeCookie) === String(config.downtime.interval.to)
      return {
        ...config,
        identification: { ...config.identification, esiaIdentificationConfig: esiaConfig(world) },
        // "Make a deposit first" is for those who have not.
        payments: { ...config.payments, isNoMethodMessageEnabled: !customer || !hasDeposited(customer) },
        sumSub: { isWebSdkInProdMode: false, sdkUrl: await identityServiceAddress(world) },
        sso: { enabled: singleSignOn(world).isOn },
        downtime: { ...config.downtime, interval: { ...config.downtime.interval, shown } },
      }
    },

    'cookies.getCookies': ({ session }: Call) => ({
      cookies: [...session.cookies].map(([name, value]) => ({ name, value })),
    }),
  },

  mutations: {
    'system.changeLanguage': ({ input, session }: Call<ChangeLanguageRequest>) => {
      // Both "en_US" and "EN" come down to "en". The cast promises more than is known, which is
      // why the result is still tested below.
      const language = languages[input.languageTag.slice(0, 2).toLowerCase() as keyof typeof languages]
      if (!language)
        throw new Refusal('UNKNOWN_LANGUAGE', { ru: 'Этого языка у нас нет', en: 'We have no such language' })
      // For a guest nothing is stored here; the answer alone carries the choice.
      if (session.customer) session.customer.data['language'] = language.currentLang
      return language
    },

    'cookies.setCookie': ({ input, session }: Call<SetCookieRequest>) => {
      const { name, value } = input.cookie
      // A name that exists already has its value replaced.
      session.cookies.set(name, value)
      return { cookies: [{ name, value, version: 1, maxAge: -1, path: '/', secure: false, httpOnly: true }] }
    },
    'cookies.clearCookies': ({ session }: Call) => {
      // This also forgets which downtime was shown, so siteConfig reports it as unseen again.
      session.cookies.clear()
      return { result: 'OK' }
    },
    'cookies.setDowntimeShown': ({ input, session }: Call<SetDowntimeShownRequest>) => {
      // Kept as text, because siteConfig compares it with the end of the interval as a string:
      // 1000 is stored as "1000".
      session.cookies.set(downtimeCookie, String(input.timestamp))
      return { result: 'OK' }
    },

    'logging.saveLog': ({ input, world }: Call<{ level: string; error: string }>) => {
      // Other levels are accepted and dropped, and the client gets the same answer for them.
      if (input.level === 'ERROR') world.log(`The client reports an error: ${input.error}`)
      return { result: 'OK' }
    },
  },

  routes: {
    'GET /api-2/time': ({ world }) => world.now(),
  },
} satisfies Area

/**
 * Declared below its users, which is fine as long as they read it inside handlers: those run after
 * the module has been loaded.
 */
const downtimeCookie = 'downtimeShown'

const textsOf = ({ demo }: World) => demo.file<Record<string, Text>>('texts')

/**
 * Works on copies, level by level, so the lists from the demo file keep their caption keys for the
 * next call in another language. Items without a caption or children do not gain an empty member.
 */
function withCaptions(items: readonly NavigationItem[], captionOf: (key: string) => string): NavigationItem[] {
  return items.map((item) => ({
    ...item,
    ...(item.caption && { caption: captionOf(item.caption) }),
    ...(item.children && { children: withCaptions(item.children, captionOf) }),
  }))
}
