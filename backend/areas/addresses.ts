/*
 * Suggests addresses from a small fixed list. Each city is paired with each street, and `predict`
 * splits both the typed text and the places into plain words, keeps the places that fit and puts a
 * typed house number back into the result.
 */
import type { Area, RouteCall } from '../area.ts'

const cities = ['Верхнеозёрск', 'Верхний Лог', 'Заречинск', 'Каменный Брод', 'Новолесск', 'Сосновец', 'Старый Яр']
const streets = [
  'улица Гагарина',
  'Лесная улица',
  'проспект Мира',
  'Озёрный переулок',
  'Садовая улица',
  'Спортивная улица',
]
const mostPredictions = 5

const places = {
  cities: cities.map((city) => ({ name: city, region: 'Россия' })),
  streets: cities.flatMap((city) => streets.map((street) => ({ name: street, region: `${city}, Россия` }))),
}

/**
 * "ё" counts as "е", so "озерный" finds "Озёрный". Digits and punctuation are dropped: "Мира, 5"
 * gives only "мира".
 */
const wordsOf = (text: string): string[] =>
  text
    .toLowerCase()
    .replaceAll('ё', 'е')
    .match(/\p{L}+/gu) ?? []

/** Finds the places in which each typed word begins a word. A number at the end is taken for that of a house. */
function predict({ query }: RouteCall) {
  const address = query.get('address') ?? ''
  const typed = wordsOf(address)
  const isCitySearch = query.get('types') === '(cities)'
  // A city has no house number, so digits are ignored in a city search.
  const house = isCitySearch ? undefined : /\d+$/.exec(address.trim())?.[0]
  const isKnownCountry = query.get('countryCode')?.toLowerCase() === 'ru'

  // Without a typed word `every` would be true for each place, so an empty text is sorted out
  // beforehand.
  const predictions = (isKnownCountry && typed.length > 0 ? places[isCitySearch ? 'cities' : 'streets'] : [])
    .filter(({ name, region }) =>
      typed.every((start) => wordsOf(`${name} ${region}`).some((word) => word.startsWith(start))),
    )
    .slice(0, mostPredictions)
    .map(({ name, region }) => {
      // For "мира 5" the main text is "проспект Мира, 5", and the description adds the city and
      // country.
      const mainText = house ? `${name}, ${house}` : name
      const description = `${mainText}, ${region}`
      return {
        place_id: Buffer.from(description).toString('base64url'),
        description,
        structured_formatting: { main_text: mainText },
      }
    })
  return { status: predictions.length > 0 ? 'OK' : 'ZERO_RESULTS', result: 'OK', predictions }
}

export default { routes: { 'GET /api-2/autocomplete/address': predict } } satisfies Area
