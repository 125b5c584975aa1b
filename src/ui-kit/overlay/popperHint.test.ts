/*
 * Puts the hint directive on a bare span and follows its popup through taps, changes of text and
 * unmounting. The popup is looked up in the whole document, because it is appended to the body and
 * not to the span.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { withDirectives, h } from 'vue'
import { popperHint } from './popperHint'

const draw = (text: string) =>
  mount((props: { text: string }) => withDirectives(h('span', 'ЖК'), [[popperHint, props.text]]), {
    props: { text },
    attachTo: document.body,
  })
const popup = () => document.querySelector('.app-hint-popup')

it('shows its text as written, until the next tap anywhere', async () => {
  const hint = draw('<b>x</b>')
  await hint.trigger('click')
  // The popup is appended before the positioning code is awaited, so it can be read right after
  // the tap.
  expect(popup()?.textContent).toBe('<b>x</b>')
  await hint.setProps({ text: 'Жёлтые карточки' })
  expect(popup()?.textContent).toBe('Жёлтые карточки')

  // The capture listener on the document closes the popup first; the same event then reaches the
  // span, which must not open it again.
  await hint.trigger('click')
  expect(popup()).toBeNull()
  await hint.trigger('click')
  document.body.click()
  expect(popup()).toBeNull()
})

it('leaves nothing behind when its element goes while the popup is open', async () => {
  const hint = draw('Красные карточки')
  await hint.trigger('click')
  const remove = vi.spyOn(document, 'removeEventListener')
  hint.unmount()
  expect(popup()).toBeNull()
  // The `true` matters: a listener added for the capture phase is only removed with the same flag.
  expect(remove).toHaveBeenCalledWith('click', expect.any(Function), true)
})

it('takes the title and the taps away with the text', async () => {
  const hint = draw('Угловые')
  expect(hint.attributes('title')).toBe('Угловые')
  await hint.setProps({ text: '' })
  await hint.trigger('click')
  expect([hint.attributes('title'), popup()]).toEqual([undefined, null])
})
