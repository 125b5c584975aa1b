/*
 * Drives the mounted pad through key events on the window and checks what it emits and which texts
 * it draws, with translation keys standing for texts. Props play the parent's part by setting the
 * waiting state and the refusal. The row of dots and the ban notice are mounted alone, on fake
 * timers.
 */
import { useI18nStore } from '@/core/app/i18n'
import { PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { typeKeys } from '../testing/typeKeys'
import PinCodeRouteComponent from './PinCodeRouteComponent.vue'
import PinCountDown from './PinCountDown.vue'
import PinInput from './PinInput.vue'

const $t = (key: string) => key
const global = { mocks: { $t }, stubs: { VIcon: true } }
const drawPad = (props = {}) => mount(PinCodeRouteComponent, { props, global })

beforeEach(() => {
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue($t)
})

// Six equal digits earn a different message by props alone; five are an incomplete code, so they
// bring neither a message nor a submission.
it.each([
  { keys: '111111', props: { enableTweakError: true }, error: 'DUV2_PIN_CODE_ERROR_NOT_UNIQUE' },
  { keys: '111111', props: {}, error: 'DUV2_INVALID_PIN_CODE' },
  { keys: '111111', props: { firstCode: '135790' }, error: 'DUV2_PIN_CODE_DO_NOT_MATCH' },
  { keys: '11111', props: {}, error: '' },
])('does not send $keys and says "$error"', async ({ keys, props, error }) => {
  const pad = drawPad(props)
  await typeKeys(keys)
  expect(pad.get('[role=alert]').text()).toBe(error)
  expect(pad.emitted('on-submit')).toBeUndefined()
})

it('sends with the sixth digit, and again at a further key unless an answer is awaited', async () => {
  const pad = drawPad()
  // Neither key may count as a change on the empty pad, hence exactly six below. Backspace needs
  // an array, since a string is typed character by character.
  await typeKeys(['Backspace', 'a'])
  await typeKeys('135790')
  expect(pad.emitted('on-change')).toHaveLength(6)
  await pad.setProps({ loading: true })
  await typeKeys('7')
  await pad.get('[aria-pressed]').trigger('click')
  expect(pad.emitted('on-submit')).toEqual([['135790']])

  await pad.setProps({ loading: false })
  // The seventh digit is not added; the full code goes out again.
  await typeKeys('7')
  expect(pad.emitted('on-submit')).toEqual([['135790'], ['135790']])
})

it('takes no digits that are typed behind a dialog', async () => {
  const pad = drawPad()
  const { id } = useDialogsStore().showDialog({ presetName: PresetName.CONFIRM, options: {} })
  await typeKeys('135')
  expect(pad.emitted('on-change')).toBeUndefined()
  useDialogsStore().closeDialog(id)
  await typeKeys('1')
  expect(pad.emitted('on-change')).toHaveLength(1)
})

it('begins anew with a digit typed over a refusal, and shows the digits when asked to', async () => {
  const pad = drawPad()
  await typeKeys('135790')
  await pad.setProps({ errorMessage: 'Wrong' })
  // Toggling the visibility leaves the refusal standing; the next digit clears it.
  await pad.get('[aria-pressed]').trigger('click')
  expect(pad.get('[role=alert]').text()).toBe('Wrong')
  await typeKeys('52')
  expect(pad.get('.pin-input__row').text()).toBe('52----')
  expect(pad.emitted('on-submit')).toHaveLength(1)
})

it('runs a light along the dots while it waits', async () => {
  vi.useFakeTimers()
  const input = mount(PinInput, { props: { pin: '135790', loading: true, visible: true } })
  const lightsAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms)
    return input.findAll('[data-light]').map((dot) => Number(dot.attributes('data-light')))
  }
  // The light moves every 200 ms, so after 800 its head is on dot 4, with 3 and 2 behind. The
  // numbers are places in the tail, -1 meaning unlit.
  expect(await lightsAfter(800)).toEqual([-1, 2, 1, 0, -1, -1])
  // At 1400 ms the head would need a seventh dot, so the row stays dark for 1200 ms.
  expect(await lightsAfter(600)).toEqual([-1, -1, -1, -1, -1, -1])
  expect(await lightsAfter(1200)).toEqual([0, -1, -1, -1, -1, -1])
  await input.setProps({ loading: false })
  expect(vi.getTimerCount()).toBe(0)
})

it('counts a ban down by the clock, also when the timers have stood still', async () => {
  vi.useFakeTimers()
  const notice = mount(PinCountDown, {
    props: { bannedUntil: Date.now() + 3_690_000, wrongAttemptsLimit: '3' },
    global,
  })
  expect(notice.get('[role=timer]').text()).toBe('01:30')
  await vi.advanceTimersByTimeAsync(1000)
  expect(notice.get('[role=timer]').text()).toBe('01:29')
  await notice.get('button').trigger('click')

  // Moves the clock past the ban without firing timers, as when a device sleeps; the one tick that
  // follows must end the countdown.
  vi.setSystemTime(Date.now() + 4_000_000)
  vi.advanceTimersByTime(1000)
  await nextTick()
  expect(notice.find('[role=timer]').exists()).toBe(false)
  await notice.get('button').trigger('click')
  expect(notice.emitted('click')).toEqual([['RESET_PIN_CODE'], ['ENTER_PIN_CODE']])
})
