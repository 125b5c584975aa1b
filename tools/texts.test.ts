/*
 * Compares the keys written in the sources with the demonstration texts and with the keys known
 * elsewhere. The sources are read once as plain text and searched by patterns, so none of the
 * searched code runs for it. Each test gathers its offenders in a list and expects it to be empty,
 * so a failure names them.
 */
import { primaryTranslationKeys } from '@/core/app/i18n'
import { newTexts } from '@/core/app/i18n/newTexts'
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

/**
 * The path is relative to the working directory, so the tests have to be run from the project's
 * root.
 */
const texts = JSON.parse(readFileSync('backend/demo/texts.json', 'utf8')) as Record<string, unknown>
const keys = Object.keys(texts)

/** What the server knows beside the texts of the start-up. */
const knownToServer = `
CONNECTION_ERROR
DUV2_AFFILIATE_ACTIVATION_SHORT
DUV2_AFFILIATE_BONUS_CODES_HELP_DESCRIPTION
DUV2_AFFILIATE_LINK_HELP_DESCRIPTION
DUV2_AFFILIATE_RULES_MOBILE
DUV2_CALL_CENTER
DUV2_CAPTCHA_SERVICE_ERROR
DUV2_CONTACTS
DUV2_CORDOVA_START_SETUP_BONUS_DESCRIPTION
DUV2_ERROR
DUV2_IP_BLOCKED_ERROR
DUV2_LOYALTY_PROGRAM_HOW_IT_WORKS
DUV2_RESTORE_PASSWORD_PHONE_CHECK_BY_CALL_HINT_BLOCK_AFTER_TIMEOUT
DUV2_RESTORE_PASSWORD_PHONE_CHECK_HINT_BLOCK_TIMEOUT
DUV2_RESTORE_PIN_PHONE_CHECK_BY_CALL_HINT_BLOCK_AFTER_TIMEOUT
DUV2_RESTORE_PIN_PHONE_CHECK_HINT_BLOCK_TIMEOUT
DUV2_SOFORT_DEPOSIT_VERIF_FAILED
DUV2_SOFORT_DEPOSIT_VERIF_NEEDED
DUV2_TSUPIS1_AGREEMENTS_HAVE_CHANGED_DESCRIPTION
DUV2_TSUPIS1_AGREEMENTS_HAVE_CHANGED_TITLE
DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_DESCRIPTION
DUV2_VERIFICATION_REQUIREMENTS
DUV2_VV_SELECT_TIME_PAGE_HINT
DUV2_VV_SELECT_TIME_PAGE_TITLE
DUV2_VV_START_SCREEN_TEXT
DUV2_VV_TEXT_IGNORED
DUV2_VV_TEXT_NOT_PASSED
DUV2_VV_TEXT_ON_REVIEW
DUV2_VV_TEXT_REFUSED
DUV2_WHAT_IS_CVV
IDENT_DATA_IS_NOT_VERIFIED
IDENT_GENERAL_INFO_DUV2
IDENT_NEEDED
LIVECHAT_BUSY
REFERRAL_PROGRAM_INFO_LABEL
RESTORE_PASSWORD
RESTORE_PASSWORD_APP
RESTORE_PASSWORD_BY_EMAIL
RESTORE_PASSWORD_BY_PHONE
RESTORE_PASSWORD_CHECK_SMS
RESTORE_PASSWORD_ENTER_NEW_ONE
RESTORE_PASSWORD_SEND_LINK_TO_EMAIL
RESTORE_PASSWORD_SEND_SMS_TO_PHONE
RESTORE_PIN
RESTORE_PIN_PROFILE
WEB_2_CRYPTO_CURRENCY_RATE_SUBTITLE
WEB_2_CRYPTO_CURRENCY_RATE_TITLE
WEB_2_CRYPTO_LOADING
`

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((path) => /\.(?:vue|ts)$/.test(path) && !path.endsWith('.test.ts'))
  .map((path) => ({ path, source: readFileSync(`src/${path}`, 'utf8') }))

it('has a demonstration text for every key that the code writes out', () => {
  // The pattern needs the g flag, without which matchAll throws, and its first group has to be the
  // key.
  const findWithout = (pattern: RegExp, hasText: (key: string) => boolean) =>
    sources.flatMap(({ path, source }) =>
      [...source.matchAll(pattern)].filter(([, key = '']) => !hasText(key)).map(([, key]) => `${key} in ${path}`),
    )
  // A key passed straight to one of the two functions must exist in full. For the second pattern a
  // beginning is enough: `DUV2_STEP_${n}` is read up to the dollar sign, and "DUV2_STEP_1" among
  // the texts would satisfy it.
  const withoutText = [
    ...findWithout(/(?:\$t|titleOf)\(\s*'([A-Z]\w+)'/g, (key) => Object.hasOwn(texts, key)),
    // Elsewhere it may be only the beginning, to which the code adds a number or a state.
    ...findWithout(/['"`](DUV2_\w+)/g, (begin) => keys.some((key) => key.startsWith(begin))),
  ]
  expect(withoutText, 'Add their words to backend/demo/texts.json').toEqual([])
})

it('brings along every text that the server does not know yet, which would stay blank on the screen', () => {
  // Trimming removes the line breaks at both ends of the list, which would otherwise add an empty
  // key.
  const known = new Set([...primaryTranslationKeys, ...knownToServer.trim().split('\n'), ...Object.keys(newTexts)])
  const blank = keys.filter((key) => !known.has(key))
  expect(blank, 'Add them to newTexts.ts, or to the list in this test once the server knows them').toEqual([])
})

it('quotes by <q>, which has the marks of the language, and never by marks in a template', () => {
  // Both "{{ and }}" count, in scripts as well as in templates, so a nested object that ends an
  // attribute with }}" is reported too.
  expect(sources.filter(({ source }) => /"\{\{|\}\}"/.test(source)).map(({ path }) => path)).toEqual([])
})
