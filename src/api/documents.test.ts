/*
 * Pins the exact text of the operations that the API's request functions send, without a server.
 * The functions in the table are called with a client that returns the document it was given, and
 * since they hand back the client's answer, the promise resolves to the query text itself. The
 * subscription documents are plain strings, so they are compared directly.
 */
import { expect, it } from 'vitest'
import * as api from '@/api'
import type { GraphqlRequester } from './client/types'

/**
 * The functions in the table differ in input, answer and data types, so they are called through
 * this one loose shape. It always passes variables, which suits functions that need input as well
 * as those that can do without it.
 */
type AnyRequest = (client: GraphqlRequester, selector: () => never, variables: { options: object }) => Promise<string>

/** A client that answers with the document itself. */
const echo = { requestGraphql: async (document: string) => document } as GraphqlRequester
/**
 * The echo client never calls the selector, so one that returns nothing usable is enough here. A
 * client must be passed all the same, because the request function throws without one.
 */
const documentOf = (request: unknown) => (request as AnyRequest)(echo, () => undefined as never, { options: {} })

/**
 * Five image fields spread this fragment, yet the document may define it only once: GraphQL
 * demands unique fragment names.
 */
const image = 'fragment Duv2ImageFields on Duv2Image { src x1 x2 x3 x1webp x2webp x3webp }'

// Texts are compared character by character, so the blank at the end of a joined piece counts.
// Fragments are expected in the order of their first use, each followed by those it needs itself:
// in getEgsGameById, EgsImagesFields comes right before Duv2ImageFields, and
// EgsGameCategoriesFields only after both.
it.each([
  {
    name: 'a read without input',
    request: api.getRules,
    document:
      'query getRules { queries { rules { getRules { ts data { rules { id caption children { id caption ' +
      'children { id caption contentPageKey } } } } } } } }',
  },
  {
    name: 'a write with a bare list under its own name',
    request: api.doSaveFastBets,
    document:
      'query doSaveFastBets($options: [Int!]!) { mutations { customer { saveFastBets(fastBets: $options) { ' +
      'ts data { result } } } } }',
  },
  {
    name: 'the data before the time stamp',
    request: api.getFormSchema,
    document:
      'query getFormSchema($options: ValidationSchemaInput!) { queries { system { ' +
      'schemaContent(input: $options) { data { content } ts } } } }',
  },
  {
    name: 'a fixed input',
    request: api.getPromotionNavigationConfig,
    document:
      'query getPromotionNavigationConfig { queries { system { ' +
      'getNavigation(input: {list: ["PROMOTION_CATEGORIES_NAVIGATION"]}) { ts data { navigation } } } } }',
  },
  {
    name: 'a field under another name',
    request: api.getFreebetData,
    document:
      'query getFreebetData($options: RegisterFormsInput!) { queries { registration { ' +
      'getAvailableForms(input: $options) { ts data { freeBetActionId: freeBetActionClass freeBetActionBannerUrl ' +
      'freeBetTermsPage freeBetBcode regBannerUrl } } } } }',
  },
  {
    name: 'fragments within fragments, each once',
    request: api.getEgsGroups,
    document:
      'query getEgsGroups($options: EgsGroupsRequest!) { queries { externalGames { getGroups(input: $options) { ' +
      'ts data { result groups { ...EgsGroupFields } } } } } } fragment EgsGroupFields on EgsGroup { id name url ' +
      'iconUrls { dark light } metaDescription type ntBadge }',
  },
  {
    name: 'a fragment that many others need, once',
    request: api.getEgsGameById,
    document:
      'query getEgsGameById($options: GetEgsGameRequest!) { queries { externalGames { getGame(input: $options) { ' +
      'ts data { game { ...EgsGameFields } } } } } } fragment EgsGameFields on EgsGame { id name url ' +
      'group { ...EgsGroupFields } description metaDescription isFavorite hasDemo isNew ' +
      'images { ...EgsImagesFields } categories { ...EgsGameCategoriesFields } statistics { name value } ' +
      'isOneWalletSystem typeId openMethod isUnavailable blockType jackpot { amount { currency value } } ' +
      'availability { status players { current total } } limits { min { currency value } max { currency value } } ' +
      'providerId isVpnAllowed shortDescription ntBadge } fragment EgsGroupFields on EgsGroup { id name url ' +
      'iconUrls { dark light } metaDescription type ntBadge } fragment EgsImagesFields on EgsImages { ' +
      'preview { ...Duv2ImageFields } background { ...Duv2ImageFields } phoneGamePage { ...Duv2ImageFields } ' +
      `squareImage { ...Duv2ImageFields } jackpot { ...Duv2ImageFields } } ${image} ` +
      'fragment EgsGameCategoriesFields on EgsCategory { id name iconUrl url type nameEn }',
  },
])('sends $name', async ({ request, document }) => {
  expect(await documentOf(request)).toBe(document)
})

it('subscribes with documents without a needless blank', () => {
  // Blanks remain only where two names would otherwise run together, as in "id type". Braces and
  // the three dots of a spread separate names by themselves, hence "timestamp...on".
  expect(api.subscriptionDocuments.onFrontNotification).toBe(
    'subscription onFrontNotification{onFrontNotification{id type timestamp...on BonusActivationNotification{amount ' +
      'depositAmount depositTransferAmount currency actionUrl categoryId promoName}...on AlcrNotification{title ' +
      'message ctaButtonLink ctaButtonText imageUrl displayType}...on VideoVerificationNotification{status message}}}',
  )
})
