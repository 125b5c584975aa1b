import { stubStartupConfig } from '@/api/client/testing/fakeServer'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import EgsGamePicture from './EgsGamePicture.vue'
import noImage from './noimage-portrait.svg?url&no-inline'

it('replaces a broken picture of the server by one of the bundle', async () => {
  const { appOrigin } = stubStartupConfig()
  const picture = mount(EgsGamePicture, { props: { image: { src: '/game.png' } as never, hasForceLoad: true } })
  await vi.waitFor(() => expect(picture.get('img').attributes('src')).toBe(`${appOrigin}/game.png`))
  await picture.get('img').trigger('error')
  expect(picture.get('img').attributes('src')).toBe(noImage)
  expect(picture.find('.lazy-image__placeholder').exists()).toBe(false)
  expect(picture.emitted('error')).toHaveLength(1)
})
