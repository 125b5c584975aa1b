/*
 * Checks which picture a logo picks from several names, and what its alt text becomes.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VLogo from './VLogo.vue'

// A product name beats a plain name, and a plain name beats a mascot. The alt text is the winner's
// name without extension, but a mascot alone keeps 'logo'.
it.each([
  { names: {}, file: /logo\.svg/, alt: 'logo' },
  { names: { name: 'qiwi', mascotName: 'mascot' }, file: /qiwi\.svg/, alt: 'qiwi' },
  { names: { mascotName: 'mascot--referral.svg' }, file: /mascot--referral\.svg/, alt: 'logo' },
  { names: { productSpecificName: 'app.svg', name: 'vk' }, file: /app\.svg/, alt: 'app' },
])('a logo of $names shows $file', ({ names, file, alt }) => {
  const { src, alt: text } = mount(VLogo, { props: names }).attributes()
  expect(src).toMatch(file)
  expect(text).toBe(alt)
})

it('fails on a name that no picture has, even when another picture would win', () => {
  const draw = () => mount(VLogo, { props: { name: 'qiwi', mascotName: 'dog' }, global: { config: { warnHandler } } })
  expect(draw).toThrow(expect.objectContaining({ code: 'MODULE_NOT_FOUND' }))
})

/**
 * Mutes Vue's warnings about the expected throw. The test above may use it before this line
 * because its body runs after the module has been evaluated.
 */
const warnHandler = () => {}
