/*
 * Plays a failure, a return of the connection and a load on one picture, with events dispatched by
 * hand.
 */
import { expect, it, vi } from 'vitest'
import { hideFailedPictures } from './hideFailedPictures'

it('hides a picture while it has failed, and asks for it again when the connection is back', () => {
  hideFailedPictures()
  document.body.innerHTML = '<img alt="Cup" src="/cup.png" />'
  const picture = document.querySelector('img')!
  const ask = vi.spyOn(picture, 'setAttribute')
  window.dispatchEvent(new Event('online'))
  // A picture that has not failed is left alone, so a returning connection does not reload it.
  expect(ask).not.toHaveBeenCalled()

  picture.dispatchEvent(new Event('error'))
  expect(picture.style.opacity).toBe('0')
  window.dispatchEvent(new Event('online'))
  expect(ask).toHaveBeenCalledWith('src', picture.src)
  picture.dispatchEvent(new Event('load'))
  expect(picture.style.opacity).toBe('')
})
