/*
 * Checks scrolling at two levels: a lone scroll container that reports its bottom, and a modal
 * that obeys scroll calls sent over the events bus. Sizes are defined by hand and the scroll
 * methods of `Element` are replaced by spies, so the tests judge decisions and not real movement.
 */
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import DefaultModal from './DefaultModal.vue'
import VScrollbar from './VScrollbar.vue'

afterEach(resetEventsBus)

// The bottom lies at 500 - 200 = 300. At 299.6 the rest of 0.4 pixels still counts as there, while
// at 298.9 the rest of 1.1 does not.
it.each([
  { scrollTop: 299.6, useScrollListener: true, reports: 2 },
  { scrollTop: 298.9, useScrollListener: true, reports: 0 },
  { scrollTop: 300, useScrollListener: false, reports: 0 },
])('reports its bottom at every scroll there: $scrollTop of 300, listening $useScrollListener', async (given) => {
  const scrollbar = mount(VScrollbar, { props: { useScrollListener: given.useScrollListener } })
  const sizes = { scrollHeight: 500, clientHeight: 200, scrollTop: given.scrollTop }
  // Own properties of the element hide the getters of its prototype, which would not give these
  // numbers without a layout.
  for (const [name, value] of Object.entries(sizes)) Object.defineProperty(scrollbar.element, name, { value })
  await scrollbar.trigger('scroll')
  await scrollbar.trigger('scroll')
  expect(scrollbar.emitted('reached-bottom') ?? []).toHaveLength(given.reports)
})

it.each([
  { isScrollBarEnabled: true, inModal: true, id: 'part', moved: ['part'], toTop: 1 },
  { isScrollBarEnabled: true, inModal: false, id: 'part', moved: [], toTop: 1 },
  { isScrollBarEnabled: true, inModal: true, id: 'elsewhere', moved: [], toTop: 1 },
  { isScrollBarEnabled: false, inModal: true, id: 'part', moved: [], toTop: 0 },
])('a modal follows the calls to scroll: $isScrollBarEnabled, $inModal, $id', async (given) => {
  useEventsBus().initialize()
  // The same id stands behind the modal and inside it, and the one behind comes first in the
  // document, so a plain lookup by id would find the wrong one.
  document.body.innerHTML = '<p id="part">Behind</p>'
  const { isScrollBarEnabled, inModal, id } = given
  const modal = mount(DefaultModal, {
    props: { isScrollBarEnabled },
    slots: { default: '<p id="part">Inside</p>' },
    attachTo: document.body,
  })
  const moved: string[] = []
  vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(function (this: Element) {
    // Notes only elements inside the modal; an empty list says nothing about whether the paragraph
    // behind was moved.
    if (modal.element.contains(this)) moved.push(this.id)
  })
  const scrollTo = vi.spyOn(Element.prototype, 'scrollTo').mockReturnValue()

  useEventsBus().emit(AppBusEvent.SCROLL_TO_ELEMENT_ID, { id, inModal })
  useEventsBus().emit(AppBusEvent.MODAL_CONTENT_SCROLL_TOP)
  expect(moved).toEqual(given.moved)
  // Counts both events together: the one with an id adds nothing here, and the one to the top adds
  // one call if the modal has its scroll container.
  expect(scrollTo).toHaveBeenCalledTimes(given.toTop)
})
