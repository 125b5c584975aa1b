import { Deferred } from '@/core/async'
import { getAnalytics } from '@/core/app/composables/analytics'
import { useI18n } from '@/core/app/i18n'
import { useAuthStore } from '@/core/app/stores/session'
import { randomUuid } from '@/core/utils/text'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { buildDialog, type Dialog, type DialogOptions, type DialogRequest } from './dialog'
import { DialogAction } from './enums'
import { getDialogPresets } from './presets'

/** Returning exactly false keeps the dialog open. */
export type DialogResolver = (answer: { modalId: string; value?: unknown }) => unknown
export type DialogResolvers = { [Action in DialogAction]?: DialogResolver }

export interface DialogQueueEntry {
  readonly dialog: Dialog
  /** One record for the entry's whole life, while the entry itself is replaced when its dialog changes. */
  readonly resolvers: DialogResolvers
  readonly promise: Deferred
  readonly createdAt: number
  /** Shown to a logged-in customer, and for them alone. */
  readonly isPersonal: boolean
}

export interface DialogHandle {
  id: string
  /** A later resolver takes the place of an earlier one for the same action. */
  subscribe: (resolvers: DialogResolvers) => void
  /** Ends when the dialog has left, whatever the answer was. */
  promise: Promise<void>
}

/** The dialogs of the application. The first of the queue is on the screen; the others wait for their turn. */
export const useDialogsStore = defineStore('dialogs', () => {
  const { $t } = useI18n()
  const auth = useAuthStore()
  const dialogPresets = computed(() => getDialogPresets($t))
  const queue = shallowRef<readonly DialogQueueEntry[]>([])
  const currentDialog = computed(() => queue.value[0])

  function showDialog({ id = randomUuid(), presetName, options }: DialogRequest): DialogHandle {
    const dialog = buildDialog(id, dialogPresets.value[presetName], options)
    const resolvers: DialogResolvers = { [DialogAction.MODAL_CLOSED]: () => closeDialog(id) }
    const entry = {
      dialog,
      resolvers,
      promise: new Deferred(),
      createdAt: Date.now(),
      isPersonal: auth.isLoggedIn && !dialog.isForEverybody,
    }
    queue.value = [...queue.value, entry].sort(
      (a, b) => b.dialog.priority - a.dialog.priority || a.createdAt - b.createdAt,
    )

    const { analyticsModalType, confirmMessage } = dialog
    if (analyticsModalType) getAnalytics().push('ModalErrorMessages', { [analyticsModalType]: confirmMessage })

    return {
      id,
      subscribe: (added) => void Object.assign(resolvers, added),
      promise: entry.promise.promise,
    }
  }

  function closeWhere(isClosed: (entry: DialogQueueEntry) => boolean) {
    const closed = queue.value.filter(isClosed)
    queue.value = queue.value.filter((entry) => !closed.includes(entry))
    for (const { promise } of closed) promise.resolve()
  }

  const closeDialog = (id: string) => closeWhere(({ dialog }) => dialog.id === id)
  const closeAllDialogs = () => closeWhere(() => true)

  // What one customer is told or asked is not for the next.
  watch(
    () => auth.isLoggedIn,
    (isLoggedIn) => isLoggedIn || closeWhere(({ isPersonal }) => isPersonal),
    { flush: 'sync' },
  )

  /** Dialogs that share an id are answered together, also when the first answer closes them all. */
  function callAction(id: string, action: DialogAction, value?: unknown) {
    for (const { resolvers } of queue.value.filter(({ dialog }) => dialog.id === id)) {
      let answer: unknown
      try {
        answer = resolvers[action]?.({ modalId: id, value })
      } finally {
        // A dialog whose resolver fails leaves as well: nothing else would take it off the screen.
        if (answer !== false) resolvers[DialogAction.MODAL_CLOSED]?.({ modalId: id })
      }
    }
  }

  /** A waiting dialog keeps its place, whatever changes. */
  function updateDialogProps(id: string, props: DialogOptions) {
    queue.value = queue.value.map((entry) =>
      entry.dialog.id === id ? { ...entry, dialog: { ...entry.dialog, ...props, id } as Dialog } : entry,
    )
  }

  const setFullHeight = (id: string, fullHeight: boolean) => updateDialogProps(id, { fullHeight })

  return {
    currentDialog,
    dialogPresets,
    showDialog,
    closeDialog,
    closeAllDialogs,
    callAction,
    setFullHeight,
    updateDialogProps,
  }
})

export function useDialogs() {
  const { showDialog, closeDialog, closeAllDialogs } = useDialogsStore()
  return { showDialog, closeDialog, closeAllDialogs }
}
