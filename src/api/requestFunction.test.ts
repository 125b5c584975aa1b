/*
 * Checks what a request function passes to its client and what it returns, with getTranslations
 * and getRootSettings as examples. A mocked client applies the selector to a prepared answer, so
 * the way from the call to the selected data runs without a network.
 */
import { expect, it, vi } from 'vitest'
import { getRootSettings, getTranslations } from '@/api'
import type { GraphqlRequester } from './client/types'

it('hands document, variables, selector and options to the client and gives back its answer', async () => {
  const translations = [{ key: 'HELLO', value: 'Привет' }]
  const requestGraphql = vi.fn<GraphqlRequester['requestGraphql']>(async (_document, _variables, selector) => {
    const answer = { queries: { system: { getTranslationBundleByKeys: { ts: 1, data: { translations } } } } }
    return selector(answer as Parameters<typeof selector>[0]).data
  })

  const variables = { options: { keys: ['HELLO'], mobile: true } }
  const data = await getTranslations(
    { requestGraphql } as GraphqlRequester,
    ({ queries }) => queries.system.getTranslationBundleByKeys,
    variables,
    { silent: true },
  )

  // Compares by identity: the selected data must come back as the same array, not as a copy.
  expect(data.translations).toBe(translations)
  expect(requestGraphql).toHaveBeenCalledWith(
    'query getTranslations($options: TranslationBundleByKeysInput!) { queries { system { ' +
      'getTranslationBundleByKeys(input: $options) { ts data { translations { key value } } } } } }',
    variables,
    expect.any(Function),
    { silent: true },
  )
})

it('fails at once without a client', async () => {
  const noClient = undefined as unknown as GraphqlRequester
  const call = getRootSettings(noClient, ({ queries }) => queries.system.rootSettings, { options: {} })
  // The check sits inside an async function, so the error arrives as a rejected promise and not as
  // a throw at the call.
  await expect(call).rejects.toThrow('Unexpected state')
})
