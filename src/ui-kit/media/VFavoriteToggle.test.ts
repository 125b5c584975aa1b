/*
 * Checks the class names and the pressed state through which a favourite toggle shows itself to
 * styles and assistive tools.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VFavoriteToggle from './VFavoriteToggle.vue'

it('tells styles which icon of a favourite they colour, and where the pointer has clicked', async () => {
  const toggle = mount(VFavoriteToggle, {
    props: {
      activeIcon: { name: 'star' },
      inactiveIcon: { name: 'star-outline' },
      activeIconColor: 'text-default',
      isFavorite: true,
      isButton: true,
    },
  })
  // The class joins the icon name 'star' and the colour 'text-default', so a change to either prop
  // changes the selector that styles rely on.
  expect(toggle.find('.favorite-toggle__active-icon-name-star-text-default').exists()).toBe(true)
  expect(toggle.attributes('aria-pressed')).toBe('true')
  await toggle.trigger('click')
  expect(toggle.classes()).toContain('favorite-toggle--clicked')
  // The clicked mark lasts until the pointer leaves, not just until the click is over.
  await toggle.trigger('pointerleave')
  expect(toggle.classes()).not.toContain('favorite-toggle--clicked')
})
