/*
 * Checks which file of a set is chosen for a pixel ratio, with and without WebP.
 */
import { expect, it } from 'vitest'
import { chooseImageFile } from './imageSource'

const files = { src: 'plain', x1: '1', x2: '2', x3: '3', x1webp: '1w', x2webp: '2w', x3webp: '3w' }

it.each([
  { files, pixelRatio: 2.75, isWebpSupported: true, chosen: '2w' },
  { files, pixelRatio: 2.75, isWebpSupported: false, chosen: '2' },
  { files: { ...files, x2webp: null }, pixelRatio: 2.75, isWebpSupported: true, chosen: '2' },
  { files: { src: 'plain', x3: '3' }, pixelRatio: 2, isWebpSupported: true, chosen: 'plain' },
  { files, pixelRatio: 4, isWebpSupported: true, chosen: '3w' },
  { files, pixelRatio: 0.8, isWebpSupported: false, chosen: '1' },
  { files: {}, pixelRatio: 1, isWebpSupported: true, chosen: null },
])('a screen of ratio $pixelRatio (WebP: $isWebpSupported) shows $chosen', ({ files, chosen, ...screen }) => {
  expect(chooseImageFile(files, screen)).toBe(chosen)
})
