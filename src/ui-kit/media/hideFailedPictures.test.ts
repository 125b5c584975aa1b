import { expect, it } from 'vitest'
import { hideFailedPictures } from './hideFailedPictures'

it('hides a picture while it has failed', () => {
  hideFailedPictures()
  document.body.innerHTML = '<img alt="Cup" />'
  const picture = document.querySelector('img')!
  picture.dispatchEvent(new Event('error'))
  expect(picture.style.opacity).toBe('0')
  picture.dispatchEvent(new Event('load'))
  expect(picture.style.opacity).toBe('')
})
