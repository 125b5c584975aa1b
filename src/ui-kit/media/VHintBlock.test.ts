/*
 * Checks that a tap on a hint's button reaches the button's listener first and then the hint's.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VHintBlock from './VHintBlock.vue'

it('reports a tap on a button of a hint as its own and as one on the hint', async () => {
  const taps: string[] = []
  // The doubled On is right: Vue adds its own prefix to an event whose name already starts with
  // 'on'. With only labelAccept given, one button is drawn.
  const hint = mount(VHintBlock, {
    props: { labelAccept: 'Понятно', onClick: () => taps.push('hint'), onOnAccept: () => taps.push('accept') },
  })
  expect(hint.findAll('button')).toHaveLength(1)
  await hint.get('button').trigger('click')
  expect(taps).toEqual(['accept', 'hint'])
})
