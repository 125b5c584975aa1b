export enum QueryParameterGroup {
  /** Switches of the component framework. */
  APP = 'app',
  AFFILIATE = 'affiliate',
  MARKETING = 'marketing',
  BONUS = 'bonus',
  TESTING = 'testing',
}

export enum QueryParameterName {
  FRAMEWORK_DEVTOOLS = 'vue-devtools',
  FRAMEWORK_PERFORMANCE = 'vue-performance',
  FRAMEWORK_SILENT = 'vue-silent',
  WM = 'wm',
  SUB_ID = 'subid',
  SUB_ID2 = 'subid2',
  SUB_ID3 = 'subid3',
  SUB_ID4 = 'subid4',
  SUB_ID5 = 'subid5',
  CLICK_ID = 'click_id',
  WM_ZONE = 'wmzone',
  BONUS_TAG = 'btag',
  IA_BONUS_TAG = 'iaBtag',
  LOCALE = 'locale',
  IA_LOCALE = 'iaLocale',
  BONUS_CODE = 'bcode',
  UTM_SOURCE = 'utm_source',
  UTM_MEDIUM = 'utm_medium',
  UTM_CAMPAIGN = 'utm_campaign',
  UTM_TERM = 'utm_term',
  UTM_CONTENT = 'utm_content',
  RETENTION_ID = 'retentionId',
  APP_AD = 'ca',
  QTAG = 'qtag',
  REFTAG = 'reftag',
  TEST_CASE = 'test-case',
  PRERENDER = 'pr',
  PRERENDER_HOST = 'prhost',
  PRERENDER_IP = 'prip',
  /** The two last belong to single routes; they are not read from the start URL. */
  PLATFORM = 'platform',
  FROM_PUSH = 'is-push',
}

type QueryParameterValue = string | number | boolean

interface QueryParameterDefinition {
  key: QueryParameterName
  value: QueryParameterValue
  /** The URL holds the key, if only with an empty value. */
  present: boolean
  group: QueryParameterGroup
  apiHeaderName?: string
}

export interface QueryParameterOptions {
  group?: QueryParameterGroup | readonly QueryParameterGroup[]
  /** Give the parameters that the URL lacks as well, with their defaults. */
  showNotPresent?: boolean
  /** Give a switch that is off as "false" and not as an empty string. */
  booleanAsString?: boolean
}

export interface QueryParameters {
  getParameters(options?: QueryParameterOptions): Record<string, string>
  getParameter(name: QueryParameterName, showNotPresent?: boolean): string
  getHeaderParameters(options?: QueryParameterOptions): Record<string, string>
}

const { APP, AFFILIATE, MARKETING, BONUS, TESTING } = QueryParameterGroup
const Name = QueryParameterName

type Row = readonly [QueryParameterName, QueryParameterGroup, value: QueryParameterValue, apiHeaderName?: string]

/** The type of a parameter is that of its default. */
const table: readonly Row[] = [
  [Name.FRAMEWORK_DEVTOOLS, APP, false],
  [Name.FRAMEWORK_PERFORMANCE, APP, false],
  [Name.FRAMEWORK_SILENT, APP, true],
  [Name.WM, AFFILIATE, '', 'X-WM'],
  [Name.SUB_ID, AFFILIATE, '', 'X-SUBID'],
  [Name.SUB_ID2, AFFILIATE, '', 'X-SUBID2'],
  [Name.SUB_ID3, AFFILIATE, '', 'X-SUBID3'],
  [Name.SUB_ID4, AFFILIATE, '', 'X-SUBID4'],
  [Name.SUB_ID5, AFFILIATE, '', 'X-SUBID5'],
  [Name.CLICK_ID, AFFILIATE, '', 'X-CLICK-ID'],
  [Name.WM_ZONE, AFFILIATE, '', 'X-WMZONE'],
  [Name.BONUS_TAG, AFFILIATE, '', 'X-BTAG'],
  [Name.IA_BONUS_TAG, AFFILIATE, '', 'X-IABTAG'],
  [Name.LOCALE, AFFILIATE, '', 'X-LOCALE'],
  [Name.IA_LOCALE, AFFILIATE, '', 'X-IALOCALE'],
  [Name.BONUS_CODE, BONUS, ''],
  [Name.UTM_SOURCE, MARKETING, '', 'X-UTM-SOURCE'],
  [Name.UTM_MEDIUM, MARKETING, '', 'X-UTM-MEDIUM'],
  [Name.UTM_CAMPAIGN, MARKETING, '', 'X-UTM-CAMPAIGN'],
  [Name.UTM_TERM, MARKETING, '', 'X-UTM-TERM'],
  [Name.UTM_CONTENT, MARKETING, '', 'X-UTM-CONTENT'],
  [Name.RETENTION_ID, MARKETING, '', 'X-RETENTION-ID'],
  [Name.APP_AD, MARKETING, ''],
  [Name.QTAG, MARKETING, '', 'X-QTAG'],
  [Name.REFTAG, MARKETING, '', 'X-REFTAG'],
  [Name.TEST_CASE, TESTING, ''],
  [Name.PRERENDER, TESTING, 0],
  [Name.PRERENDER_HOST, TESTING, ''],
  [Name.PRERENDER_IP, TESTING, ''],
]

/** The query behind the hash route (#/route?wm=1) wins over that of the URL, whichever URL was given. */
function readQuery(address: string): URLSearchParams {
  const [, hashQuery] = window.location.hash.split('?')
  return new URLSearchParams(hashQuery ?? /^[^?#]*\?([^#]*)/.exec(address)?.[1])
}

function readValue(text: string, byDefault: QueryParameterValue): QueryParameterValue {
  if (typeof byDefault === 'string') return text
  if (typeof byDefault === 'boolean') return text === 'true' || (text !== 'false' && byDefault)
  const number = Number(text)
  return Number.isFinite(number) && String(number) === text ? number : byDefault
}

export function createQueryParameters(address: string = window.location.href): QueryParameters {
  const query = readQuery(address)
  const definitions = table.map(([key, group, byDefault, apiHeaderName]): QueryParameterDefinition => {
    const text = query.get(key)
    return {
      key,
      value: text === null ? byDefault : readValue(text, byDefault),
      present: text !== null,
      group,
      ...(apiHeaderName && { apiHeaderName }),
    }
  })

  function select({ group, showNotPresent = false, booleanAsString = false }: QueryParameterOptions = {}) {
    const groups = group === undefined ? undefined : [group].flat()
    return definitions
      .filter((definition) => (showNotPresent || definition.present) && (groups?.includes(definition.group) ?? true))
      .map(({ value, ...rest }) => ({ ...rest, text: value === false && !booleanAsString ? '' : String(value) }))
  }

  const getParameters = (options?: QueryParameterOptions) =>
    Object.fromEntries(select(options).map(({ key, text }) => [key, text]))

  return {
    getParameters,
    getParameter: (name, showNotPresent = false) => getParameters({ showNotPresent })[name] ?? '',
    getHeaderParameters: (options) =>
      Object.fromEntries(
        select(options).map(({ key, text, apiHeaderName = key.toUpperCase() }) => [
          apiHeaderName,
          encodeURIComponent(text),
        ]),
      ),
  }
}

let atStart: QueryParameters | undefined

/** The parameters of the URL with which the application was opened; later changes of the URL are not seen. */
export function useQueryParameters(): QueryParameters {
  return (atStart ??= createQueryParameters())
}
