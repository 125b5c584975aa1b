/*
 * Mounts two lobby cards and fires the picture's `error` and `load` events by hand to see when a
 * name stands in for the picture. The game card also swaps in a bundled image and must recover
 * from it; the group card only has its name to fall back on.
 */
import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import EgsLobbyGamesItem from './EgsLobbyGamesItem.vue'
import EgsLobbyGroupItem from './EgsLobbyGroupItem.vue'
import noImage from './noimage-portrait.svg?url&no-inline'

it('replaces a broken picture by one of the bundle with the name on it, until it loads after all', async () => {
  const { appOrigin } = stubStartupConfig()
  const item = { name: 'Darts', images: { preview: { src: '/game.png' } } } as never
  // Nothing is scrolled into view here, so the picture is told to load at once.
  const card = mount(EgsLobbyGamesItem, { props: { item, hasImageForceLoad: true } })
  // The address is waited for because it is not promised right after mounting; the relative path
  // is completed with the application's origin.
  await vi.waitFor(() => expect(card.get('img').attributes('src')).toBe(`${appOrigin}/game.png`))
  expect(card.find('.egs-lobby-games-item__name').exists()).toBe(false)

  // Pictures that are in the markup but `hidden` do not count as shown.
  const shownPictures = () => card.findAll('.egs-game-picture > :not([hidden])').map((one) => one.attributes('src'))
  await card.get('img').trigger('error')
  expect(shownPictures()).toEqual([noImage])
  expect(card.get('.egs-lobby-games-item__name').text()).toBe('Darts')

  // A late `load` must undo the fallback, both the bundled image and the name.
  await card.get('img').trigger('load')
  await vi.waitFor(() => expect(card.find('.egs-lobby-games-item__name').exists()).toBe(false))
  expect(shownPictures()).not.toContain(noImage)
})

it('writes the name of a group whose picture is broken', async () => {
  const iconUrls = { dark: '/group.svg', light: '/group.svg' }
  const card = mount(EgsLobbyGroupItem, { props: { item: { name: 'Quick games', iconUrls } as never } })
  await vi.waitFor(() => expect(card.get('img').attributes('alt')).toBe('Quick games'))
  // The name is in `alt` by now, which is not part of the text, so it must not be written twice.
  expect(card.text()).toBe('')
  await card.get('img').trigger('error')
  expect(card.text()).toBe('Quick games')
})
