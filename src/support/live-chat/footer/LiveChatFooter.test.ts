/*
 * Mounts the real footer over stubbed operations and checks only what it emits. A click on the
 * last button of its row may send, while a key pressed in the text field may change the text but
 * not send it.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { LiveChatMode } from '../store/LiveChatMode'
import LiveChatFooter from './LiveChatFooter.vue'

const { opened, started } = LiveChatMode
const files = [{ id: 1, url: 'https://a.test/a.pdf', name: 'a.pdf' }]
beforeEach(() => void stubOperations({}))

// Each emitted event is a list of arguments: [['Hi']] is one send with the trimmed text, and
// undefined means no send at all. Files are not part of the event, so a file alone sends an empty
// text.
it.each([
  { when: 'a question', props: { mode: opened, value: ' Hi ' }, sent: [['Hi']] },
  { when: 'blanks', props: { mode: opened, value: ' \n' }, sent: undefined },
  { when: 'a file alone', props: { mode: started, chatActive: true, files }, sent: [['']] },
  { when: 'an ended chat', props: { mode: started, value: 'Hi', files }, sent: undefined },
  { when: 'a locked input', props: { mode: started, chatActive: true, value: 'Hi', disabled: true }, sent: undefined },
])('sends $sent for $when', async ({ props, sent }) => {
  const footer = mount(LiveChatFooter, { props })
  await footer.get('.chat-footer__row .button:last-child').trigger('click')
  expect(footer.emitted('send')).toEqual(sent)
})

// With Shift held or a word being composed, the footer emits nothing.
it.each([
  { key: 'Enter', held: {}, input: [['ab\n']] },
  { key: 'Shift and Enter', held: { shiftKey: true }, input: undefined },
  { key: 'Enter in the middle of a word', held: { isComposing: true }, input: undefined },
])('never sends by $key', async ({ held, input }) => {
  const footer = mount(LiveChatFooter, { props: { mode: opened, value: 'ab' } })
  await footer.get('textarea').trigger('keydown', { key: 'Enter', ...held })
  expect(footer.emitted('input')).toEqual(input)
  expect(footer.emitted('send')).toBeUndefined()
})
