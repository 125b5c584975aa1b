/*
 * Types into the mounted address widget and controls both the clock and the server. Timeouts are
 * faked, and each address request stays open in `lookups` until the test calls its `answer`, so
 * answers can arrive late or out of order. `draw` focuses the input and returns helpers for typing
 * and for reading the listed suggestions.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { json, stubStartupConfig } from '@/api/client/testing/fakeServer'
import { toLogData } from '@/core/errors'
import { logger } from '@/core/logging'
import { valuesOf } from '../testing/widgetEvents'
import FormAutocompleteAddress from './FormAutocompleteAddress'

let lookups: { query: string; answer: (body: unknown) => Promise<unknown> }[]
beforeEach(() => {
  lookups = []
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  stubStartupConfig()
  vi.stubGlobal(
    'fetch',
    (address: string) =>
      new Promise<Response>((resolve) => {
        const answer = async (body: unknown) => {
          resolve(json(body))
          await vi.advanceTimersByTimeAsync(10)
          await flushPromises()
        }
        // Requests to other addresses are left pending and not recorded, so the indexes of
        // `lookups` count address queries alone.
        if (address.includes('/autocomplete/address?')) lookups.push({ query: address.split('?')[1]!, answer })
      }),
  )
})

const found = (...predictions: unknown[]) => ({ status: 'OK', result: 'OK', predictions })
const place = (name: string) => ({
  place_id: name,
  description: `${name}, Russia`,
  structured_formatting: { main_text: name },
})

async function draw(options = {}) {
  const widget = mount(FormAutocompleteAddress, { props: { name: 'address', options } })
  const field = widget.get('input')
  await field.trigger('focus')
  // The default of 500 ms is just long enough for a lookup to start; a shorter `rest` leaves it
  // waiting.
  const type = async (text: string, rest = 500) => {
    await field.setValue(text)
    await vi.advanceTimersByTimeAsync(rest)
  }
  const listed = () => widget.findAll('.address__predictions-item').map((item) => item.text())
  return { widget, field, type, listed }
}
type Drawn = Awaited<ReturnType<typeof draw>>

// The default country goes out in lower case, while a code from the options is sent as given.
it.each([
  { options: {}, query: 'address=abc&countryCode=ru&types=address&cors=1' },
  { options: { isCityType: true, countryCode: 'KZ' }, query: 'address=abc&countryCode=KZ&types=(cities)&cors=1' },
])('asks once when the typing rests: $query', async ({ options, query }) => {
  const { type } = await draw(options)
  // Every key restarts the wait. Three pauses of 499 ms add up to 1497 without a request, and one
  // more millisecond completes the last pause.
  for (const text of ['a', 'ab', 'abc']) await type(text, 499)
  expect(lookups).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(lookups.map((lookup) => lookup.query)).toEqual([query])
})

it('sends text, not markup', async () => {
  const { type } = await draw()
  await type('<b></b>')
  await type('<b>A</b>&B')
  expect(lookups.map(({ query }) => new URLSearchParams(query).get('address'))).toEqual(['A&B'])
})

it.each([
  { prediction: place('Forest'), value: 'Forest' },
  { prediction: { place_id: '1', description: 'Forest, Russia' }, value: 'Forest, Russia' },
])('writes $value into the form', async ({ prediction, value }) => {
  const { widget, type, listed } = await draw()
  await type('for')
  // The null has to be filtered out, or there would be nothing sensible to list for it. The value
  // written is the main text if there is one, otherwise the whole description.
  await lookups[0]!.answer(found(null, prediction))
  await widget.get('.address__predictions-item').trigger('mousedown')
  expect(valuesOf(widget, 'input')).toEqual(['for', value])
  expect(listed()).toEqual([])
})

it('keeps the newer suggestions when an older answer is late', async () => {
  const { type, listed } = await draw()
  await type('fo')
  await type('for')
  // The second request is answered first, so the answer to 'fo' arrives when its text is already
  // outdated.
  await lookups[1]!.answer(found(place('Forest')))
  await lookups[0]!.answer(found(place('Fox')))
  expect(listed()).toEqual(['Forest, Russia'])
})

it.each([
  { what: 'clearing', act: ({ widget }: Drawn) => widget.get('.icon-input-clear button').trigger('mousedown') },
  { what: 'a new country', act: ({ widget }: Drawn) => widget.setProps({ options: { countryCode: 'KZ' } }) },
  { what: 'leaving', act: ({ field }: Drawn) => field.trigger('blur') },
])('$what calls off the running lookup and the waiting one', async ({ act }) => {
  const drawn = await draw()
  await drawn.type('fo')
  // Now the request for 'fo' is running and the one for 'for' is still waiting, 100 ms into its
  // 500. The action must stop both: the late answer lists nothing, and the further 500 ms add no
  // second lookup.
  await drawn.type('for', 100)
  await act(drawn)
  await lookups[0]!.answer(found(place('Fox')))
  await vi.advanceTimersByTimeAsync(500)
  await drawn.field.trigger('focus')
  expect(lookups).toHaveLength(1)
  expect(drawn.listed()).toEqual([])
})

it('goes on without suggestions after a bad answer, and keeps the address out of the log', async () => {
  const error = vi.spyOn(logger, 'error').mockReturnValue()
  const { type, listed } = await draw()
  await type('Forest')
  // This answer lacks the `status` and `result` that `found` adds, which makes it a bad one
  // despite its usable prediction.
  await lookups[0]!.answer({ predictions: [place('Forest')] })
  expect(listed()).toEqual([])
  expect(error).toHaveBeenCalled()
  // 'Forest' is both the typed text and part of the answer, so neither may get into the logged
  // data.
  expect(JSON.stringify(toLogData(error.mock.calls))).not.toContain('Forest')
})
