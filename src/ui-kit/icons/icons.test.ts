/*
 * Checks that the icon names and the drawn symbols match, and that icon components turn names into
 * classes and symbol references. The registry is shared by the whole module: loadIcons or the test
 * fills it, and mounted icons react to the change. It is therefore emptied after each test.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { provideIconNames } from '@/core/guards'
import { logger } from '@/core/logging'
import { iconSymbols } from '../../../tools/iconSprite'
import { IconDirection, IconName, type IconSize } from '../enums'
import { iconRegistry, loadIcons } from '.'
import SportIcon from './SportIcon.vue'
import VIcon from './VIcon.vue'

afterEach(() => {
  // The keys are deleted one by one because components hold this very object; a new one would not
  // reach them.
  for (const name of Object.keys(iconRegistry)) delete iconRegistry[name]
})

const idsIn = (symbols: string) => [...symbols.matchAll(/<symbol id="icon-([^"]+)"/g)].map(([, name]) => name)

it('has one drawing for each icon name', () => {
  const drawn = [...idsIn(iconSymbols('first')), ...idsIn(iconSymbols('others'))]
  const names = Object.values(IconName)
  // The sets reveal a name without a drawing or a drawing without a name, but hide repeats; the
  // length below catches a symbol drawn twice.
  expect(new Set(drawn)).toEqual(new Set(names))
  expect(drawn).toHaveLength(names.length)
})

// A direction adds a class only to icons that can turn, so the star gets none. UP is another name
// for 'north'. The sizes 'default' and 'size-20' add no class.
it.each<{ props: { name?: IconName; size?: IconSize; direction?: IconDirection }; classes: string[] }>([
  { props: { name: 'arrow', direction: 'west' }, classes: ['icon', 'icon--direction-west'] },
  { props: { name: 'star', direction: 'west' }, classes: ['icon'] },
  { props: { name: 'chevron', direction: IconDirection.UP }, classes: ['icon', 'icon--direction-north'] },
  { props: { size: 'default' }, classes: ['icon'] },
  { props: { size: 'size-20' }, classes: ['icon'] },
  { props: { size: 'icon_130' }, classes: ['icon', 'icon--size-icon_130'] },
])('an icon with $props has the classes $classes', ({ props, classes }) => {
  expect(mount(VIcon, { props }).classes()).toEqual(classes)
})

it('draws an icon from the moment its symbol arrives, and tries again after a lost connection', async () => {
  document.body.innerHTML = '<svg id="icon-sprite"><symbol id="icon-cross"></symbol></svg>'
  // Both icons are mounted while the registry is empty, so they show a symbol only if they react
  // to its arrival. Without a name, VIcon draws the cross.
  const cross = mount(VIcon)
  const star = mount(VIcon, { props: { name: 'star' } })
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})

  // The symbols in the page are registered before the fetch, so the cross appears although it
  // fails. The failure is logged, not thrown, and clears the kept promise so that the next call
  // fetches again.
  await loadIcons(() => Promise.reject(new Error('offline')))
  expect(warn).toHaveBeenCalledOnce()
  expect(cross.get('use').attributes('href')).toBe('#icon-cross')
  expect(star.get('use').attributes('href')).toBeUndefined()

  const fetchOthers = vi.fn(() => Promise.resolve('<symbol id="icon-star"></symbol>'))
  // Two calls at once share one promise and so fetch once. That promise outlives this test, since
  // only the registry is emptied.
  await Promise.all([loadIcons(fetchOthers), loadIcons(fetchOthers)])
  await nextTick()
  expect(star.get('use').attributes('href')).toBe('#icon-star')
  expect(fetchOthers).toHaveBeenCalledOnce()
})

it.each<{ sportName: unknown; icon: string }>([
  { sportName: 'Soccer', icon: '#icon-sport-soccer' },
  { sportName: 'Quidditch', icon: '#icon-cross' },
  { sportName: 7, icon: '#icon-cross' },
])('a sport named $sportName has the icon $icon', ({ sportName, icon }) => {
  // Tests of the guards leave names of their own.
  provideIconNames(IconName)
  // A sport without an icon of its own, or a name that is no string, falls back to the cross.
  Object.assign(iconRegistry, { cross: '#icon-cross', 'sport-soccer': '#icon-sport-soccer' })
  expect(mount(SportIcon, { props: { sportName } }).get('use').attributes('href')).toBe(icon)
})
