import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import EgsLobbyGamesItem from './EgsLobbyGamesItem.vue'
import EgsLobbyGroupItem from './EgsLobbyGroupItem.vue'
import noImage from './noimage-portrait.svg?url&no-inline'

it('replaces a broken picture of the server by one of the bundle, and writes the name on it', async () => {
  const { appOrigin } = stubStartupConfig()
  const item = { name: 'Darts', images: { preview: { src: '/game.png' } } } as never
  const card = mount(EgsLobbyGamesItem, { props: { item, hasImageForceLoad: true } })
  await vi.waitFor(() => expect(card.get('img').attributes('src')).toBe(`${appOrigin}/game.png`))
  expect(card.find('.egs-lobby-games-item__name').exists()).toBe(false)

  await card.get('img').trigger('error')
  expect(card.get('img').attributes('src')).toBe(noImage)
  expect(card.find('.lazy-image__placeholder').exists()).toBe(false)
  expect(card.get('.egs-lobby-games-item__name').text()).toBe('Darts')
})

it('writes the name of a group whose picture is broken', async () => {
  const iconUrls = { dark: '/group.svg', light: '/group.svg' }
  const card = mount(EgsLobbyGroupItem, { props: { item: { name: 'Quick games', iconUrls } as never } })
  await vi.waitFor(() => expect(card.get('img').attributes('alt')).toBe('Quick games'))
  expect(card.text()).toBe('')
  await card.get('img').trigger('error')
  expect(card.text()).toBe('Quick games')
})
