/*
 * Checks accordions from two sides: mounted ones are tapped and watched for open items and
 * reported events, while the choice of icon and of tags is tested by calling the plain functions.
 * The mounted cases share one helper, which builds a new accordion at each call, so no open item
 * carries over from one case to the next.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { h } from 'vue'
import { findIndicator, findItemTags, type AccordionIndicator } from './accordion'
import VAccordion from './markup/VAccordion.vue'
import VAccordionItem from './markup/VAccordionItem.vue'

type Given = InstanceType<typeof VAccordion>['$props']
type Item = InstanceType<typeof VAccordionItem>['$props']

function mountAccordion(given: Given, items: Item[]) {
  const accordion = mount(VAccordion, {
    props: given,
    slots: { default: () => items.map((item) => h(VAccordionItem, item, () => 'x')) },
  })
  const all = accordion.findAllComponents(VAccordionItem)
  // One digit for each item in order: "01" means that only the second is open.
  const openOnes = () => all.map((item) => Number(item.classes('accordion-item--open'))).join('')
  const tap = (index: number) => all[index]!.get('button').trigger('click')
  // Gives each event name once, followed by the payloads of all its calls. Native clicks are
  // recorded by the wrapper too and are left out.
  const events = (index: number) =>
    Object.entries(all[index]!.emitted())
      .filter(([name]) => name !== 'click')
      .map(([name, calls]) => [name, ...(calls as unknown[][]).flat()])
  return { openOnes, tap, events }
}

// The first state is the one before any tap. Of two items that start open, the last stays open:
// "01".
it.each<{ given: Given; items: Item[]; states: string[] }>([
  { given: {}, items: [{ id: 1 }, { id: 2 }], states: ['00', '10', '01', '00'] },
  { given: {}, items: [{}, {}], states: ['00', '10', '01', '00'] },
  {
    given: {},
    items: [
      { id: 1, open: true },
      { id: 2, open: true },
    ],
    states: ['01', '10', '01', '00'],
  },
  { given: { independentItems: true }, items: [{ id: 1 }, { id: 2, open: true }], states: ['01', '11', '10', '11'] },
  { given: { controlled: true }, items: [{ id: 1, open: true }, { id: 2 }], states: ['10', '10', '10', '10'] },
])('with $given and $items taps on 1, 2, 2 open $states', async ({ given, items, states }) => {
  const { openOnes, tap } = mountAccordion(given, items)
  // Lets updates queued while mounting be drawn before the first look.
  await Promise.resolve()
  const seen = [openOnes()]
  for (const index of [0, 1, 1]) {
    await tap(index)
    seen.push(openOnes())
  }
  expect(seen).toEqual(states)
})

it('reports each change of an item, and in a controlled accordion each tap', async () => {
  const own = mountAccordion({}, [{ id: 'a' }, { id: 'b' }])
  await own.tap(0)
  await own.tap(1)
  // The second toggle and the close come from the tap on "b", which shuts "a".
  expect(own.events(0)).toEqual([
    ['toggle', 'a', 'a'],
    ['open', 'a'],
    ['close', 'a'],
  ])
  // The item reports a close although it stays open until its owner changes the property.
  const controlled = mountAccordion({ controlled: true }, [{ id: 'a', open: true }])
  await controlled.tap(0)
  expect(controlled.events(0)).toEqual([
    ['toggle', 'a'],
    ['close', 'a'],
  ])
})

// A false on either side hides the icon. A single record on the item already makes a full pair, so
// the accordion's star and heart are not reached; a plain true makes none and falls through to
// them.
it.each<[AccordionIndicator, AccordionIndicator, string | undefined]>([
  [true, true, 'expand-down expand-up'],
  [false, true, undefined],
  [true, false, undefined],
  [{ size: 'size-24' }, [{ name: 'star' }, { name: 'heart' }], 'expand-down expand-up'],
  [true, [{ name: 'star' }, { name: 'heart' }], 'star heart'],
  [[{ name: 'plus' }, { name: 'cross' }], [{ name: 'star' }, { name: 'heart' }], 'plus cross'],
])('an item with %j in an accordion with %j shows %s', (ofItem, ofAccordion, names) => {
  const shown = [false, true].map((isOpen) => findIndicator(ofItem, ofAccordion, isOpen)?.name)
  expect(shown.filter(Boolean).join(' ') || undefined).toBe(names)
})

// The item's own tag, "p" here, counts only when the parent prescribes none, as in the last row.
it.each([
  ['ul', 'li div div'],
  ['section', 'article div div'],
  ['dl', 'div dt dd'],
  ['div', 'p div div'],
])('inside %s an item is made of %s', (parentTag, tags) => {
  expect(Object.values(findItemTags(parentTag, 'p')).join(' ')).toBe(tags)
})
