/*
 * Drives two components through a button in their default slot, which calls the `toggle` they hand
 * out and prints their state.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VCover from './VCover.vue'
import VRenderlessSpoiler from './VRenderlessSpoiler.vue'

const content = `<template #default="state"><button @click="state.toggle()">{{ state.isOpen }} {{ state.isLoaded }}</button></template>`

it('keeps what was loaded once, and reports each change', async () => {
  const cover = mount(VCover, { slots: { default: content } })
  expect(cover.text()).toBe('false false')
  await cover.get('button').trigger('click')
  await cover.get('button').trigger('click')
  expect(cover.text()).toBe('false true')
  // The leading `false` is reported before any tap; the two taps add the other entries.
  expect(cover.emitted('change')).toEqual([[false], [true], [false]])
})

it('follows its owner whenever the owner changes its wish', async () => {
  const spoiler = mount(VRenderlessSpoiler, { props: { opened: true }, slots: { default: content } })
  await spoiler.get('button').trigger('click')
  expect(spoiler.text()).toBe('false')
  // The prop is still true after the tap, so it has to pass through false before true counts as a
  // new wish.
  await spoiler.setProps({ opened: false })
  await spoiler.setProps({ opened: true })
  expect(spoiler.text()).toBe('true')
})
