/*
 * Checks the dialogs store from a request to its end: how preset and options make a dialog, in
 * which order the queue shows them, and how an answer runs a resolver and closes the dialog. The
 * tests show dialogs through the real store and look at the first of the queue, which is the one
 * on the screen. Analytics and translations are replaced before each test, and the translations
 * must be loaded before a dialog is shown, as it takes its labels at that moment.
 */
import { provideAnalytics } from '@/core/app/composables/analytics'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useI18nStore } from '@/core/app/i18n'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { noop } from '@/core/async'
import { DialogAction, DialogPriority, PresetName, useDialogsStore, type DialogOptions } from '.'

const { MODAL_CLOSE, CONFIRM } = DialogAction
const push = vi.fn<(goal: string, parameters: object) => void>()

beforeEach(async () => {
  push.mockClear()
  provideAnalytics({ push, clickMap: noop })
  stubOperations({
    // Each text is its own key in angle brackets, so an expected label such as
    // <JSP_PCL_FBOT_CLOSE> tells which key the preset asked for.
    getTranslations: ({ keys }: { keys: string[] }) => ({
      translations: keys.map((key) => ({ key, value: `<${key}>` })),
    }),
  })
  await useI18nStore().loadPrimaryKeys()
})
afterEach(() => provideAnalytics({ push: noop, clickMap: noop }))

/**
 * Without an id the store makes up a random one, as its default applies to undefined as well.
 */
const show = (presetName: PresetName, options: DialogOptions = {}, id?: string) =>
  useDialogsStore().showDialog({ id, presetName, options })
const shown = () => useDialogsStore().currentDialog?.dialog

describe('a dialog', () => {
  const own = [{ label: 'Later' }, { label: 'Now', action: CONFIRM }]

  // Buttons are merged by place when the preset has some: three given for a preset of two lose the
  // third, and an empty list changes nothing. Other options win even when undefined, which clears
  // the width. Priority is the exception and falls back to the preset's or the default.
  it.each([
    {
      says: 'relabels the buttons of its preset, and has no more of them',
      preset: PresetName.CONFIRM,
      options: { buttons: [{ label: 'Yes' }, { label: 'No' }, { label: 'Perhaps' }] },
      dialog: {
        iconName: 'attention-outline',
        buttons: [
          { action: CONFIRM, label: 'Yes' },
          { action: MODAL_CLOSE, label: 'No', kind: 'transparent' },
        ],
      },
    },
    {
      says: 'keeps the buttons of its preset beside an empty list',
      preset: PresetName.ALERT_ERROR,
      options: { buttons: [], width: undefined },
      dialog: {
        title: '<JS_CAPTION_ATTENTION>',
        width: undefined,
        buttons: [{ action: MODAL_CLOSE, label: '<JSP_PCL_FBOT_CLOSE>' }],
      },
    },
    {
      says: 'takes the given buttons where its preset has none',
      preset: PresetName.ALERT_SUCCESS_NO_BUTTONS,
      options: { buttons: own, cmsKey: 'ANY' },
      dialog: { buttons: own, cmsKey: 'ANY' },
    },
    {
      says: 'may have no buttons at all',
      preset: PresetName.CAPTCHA,
      options: { priority: undefined },
      dialog: { buttons: [], modalComponent: 'CaptchaModal', priority: DialogPriority.default },
    },
  ])('$says', ({ preset, options, dialog }) => {
    show(preset, options, 'one')
    expect(shown()).toMatchObject({ ...dialog, id: 'one' })
    expect(shown()?.buttons).toHaveLength(dialog.buttons.length)
  })

  it('follows the language of the moment', async () => {
    stubOperations({ getTranslations: () => ({ translations: [{ key: 'JSP_PCL_FBOT_CLOSE', value: 'Close' }] }) })
    // The presets are computed from the translations, so a dialog shown after this load gets the
    // new label.
    await useI18nStore().loadPrimaryKeys()
    show(PresetName.ALERT_SUCCESS)
    expect(shown()?.buttons[0]?.label).toBe('Close')
  })

  it('is reported when it is a warning, unless the caller clears that', () => {
    show(PresetName.ALERT_WARNING, { confirmMessage: 'Low balance' })
    show(PresetName.ALERT_WARNING, { confirmMessage: 'Quiet', analyticsModalType: undefined })
    show(PresetName.CONFIRM, { confirmMessage: 'Sure?' })
    // Only the first dialog is reported. The second overrides the preset's analyticsModalType with
    // undefined, and a CONFIRM dialog has none to begin with.
    expect(push.mock.calls).toEqual([['ModalErrorMessages', { warning: 'Low balance' }]])
  })
})

describe('the queue', () => {
  /** The ids in the order in which the customer sees them. */
  function closeAll(): string[] {
    const seen: string[] = []
    // Nobody has subscribed to these dialogs, so each MODAL_CLOSE takes the first one off and the
    // next moves up. The loop ends when the queue is empty.
    for (let id = shown()?.id; id; id = shown()?.id) {
      seen.push(id)
      useDialogsStore().callAction(id, MODAL_CLOSE)
    }
    return seen
  }

  it('shows errors first and equals in the order in which they came', () => {
    // Time stands still unless the test moves it, so dialogs shown in between have the same
    // createdAt, and the stable sort keeps them in the order in which they came.
    vi.useFakeTimers()
    show(PresetName.CONFIRM, {}, 'question')
    // The question is now one millisecond older than all that follow. The warning, lowered to the
    // same default priority, comes after it because of that.
    vi.advanceTimersByTime(1)
    show(PresetName.ALERT_WARNING, { priority: DialogPriority.default }, 'patient warning')
    expect(shown()?.id).toBe('question')
    show(PresetName.ALERT_ERROR, {}, 'error')
    expect(shown()?.id).toBe('error')
    show(PresetName.ALERT_ERROR, {}, 'second error')
    show(PresetName.ALERT_SUCCESS, {}, 'success')
    // The success came last and still precedes the question: its preset ranks above the default
    // priority and below that of an error.
    expect(closeAll()).toEqual(['error', 'second error', 'success', 'question', 'patient warning'])
  })

  it('keeps its order when a dialog changes, until the next one comes', () => {
    show(PresetName.CONFIRM, { title: 'Old' }, 'first')
    show(PresetName.CONFIRM, {}, 'second')
    // An update does not sort the queue, so 'second' stays behind 'first' in spite of its higher
    // priority. Only showing 'third' sorts again and brings it to the front.
    useDialogsStore().updateDialogProps('second', { priority: DialogPriority.error })
    // Here the buttons are replaced as a whole and not merged by place as when a dialog is shown,
    // so a single one is left.
    useDialogsStore().updateDialogProps('first', { buttons: [{ label: 'Wait', isLoading: true }] })
    useDialogsStore().setFullHeight('first', true)
    expect(shown()).toMatchObject({ id: 'first', title: 'Old', fullHeight: true, buttons: [{ label: 'Wait' }] })
    show(PresetName.CONFIRM, {}, 'third')
    expect(closeAll()).toEqual(['second', 'first', 'third'])
  })

  it('ends the wait of every dialog when all are closed', async () => {
    const dialogs = [show(PresetName.CONFIRM), show(PresetName.ALERT_ERROR)]
    expect(new Set(dialogs.map(({ id }) => id)).size).toBe(2)
    useDialogsStore().closeAllDialogs()
    // If closing left one of these promises pending, the test would hang here until it timed out.
    await Promise.all(dialogs.map(({ promise }) => promise))
    expect(shown()).toBeUndefined()
  })
})

describe('an answer', () => {
  it('keeps the dialog open as long as its resolver refuses', async () => {
    // Exactly false keeps the dialog open, while undefined lets it close. The first answer is
    // therefore refused and the second accepted.
    const resolver = vi.fn<() => unknown>().mockReturnValueOnce(false).mockReturnValueOnce(undefined)
    const { id, promise, subscribe } = show(PresetName.CONFIRM)
    subscribe({ [CONFIRM]: () => expect.unreachable('It was replaced') })
    // A dialog that has been changed still answers those who subscribed before and after.
    useDialogsStore().updateDialogProps(id, { title: 'New' })
    // A later resolver for the same action overwrites the earlier one, which must not run at all.
    subscribe({ [CONFIRM]: resolver })

    useDialogsStore().callAction(id, CONFIRM, 5)
    expect(shown()?.id).toBe(id)
    useDialogsStore().callAction(id, CONFIRM, 6)
    expect(shown()).toBeUndefined()
    await promise
    expect(resolver.mock.calls).toEqual([[{ modalId: id, value: 5 }], [{ modalId: id, value: 6 }]])
  })

  it('reaches all dialogs of its id, and closes them also when nobody listens', () => {
    const resolver = vi.fn<() => void>()
    show(PresetName.ALERT_ERROR, {}, 'twin').subscribe({ [MODAL_CLOSE]: resolver })
    show(PresetName.ALERT_ERROR, {}, 'twin').subscribe({ [MODAL_CLOSE]: resolver })
    show(PresetName.CONFIRM, {}, 'other')
    // Closing goes by id, so the first twin's answer removes both from the queue. The second is
    // still reached because callAction goes through a list it made beforehand.
    useDialogsStore().callAction('twin', MODAL_CLOSE)
    expect(resolver).toHaveBeenCalledTimes(2)
    expect(shown()?.id).toBe('other')
    // An id that nobody has matches no entry, so the call does nothing and does not throw.
    useDialogsStore().callAction('unknown', MODAL_CLOSE)
    // With no resolver for CONFIRM the answer is undefined, which is not false, so the dialog
    // closes.
    useDialogsStore().callAction('other', CONFIRM)
    expect(shown()).toBeUndefined()
  })

  it('closes the dialog whose resolver fails, and hands the failure on', () => {
    const { id, subscribe } = show(PresetName.CONFIRM)
    subscribe({
      [CONFIRM]: () => {
        throw new Error('no such page')
      },
    })
    // The error reaches whoever called callAction, but only after the dialog has been taken off
    // the queue.
    expect(() => useDialogsStore().callAction(id, CONFIRM)).toThrow('no such page')
    expect(shown()).toBeUndefined()
  })
})
