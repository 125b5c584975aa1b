/*
 * Mounts the holder once per test and feeds it through the snackbars store, then clicks what
 * appears in the document. The tests cover the queue, the life of a notice while its action fails
 * or runs, and its effect on the splash screen.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { Deferred } from '@/core/async'
import { useRootStore } from '@/core/app/stores/root'
import { useSnackbarsStore } from '@/core/app/ui-state/snackbars'
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import SnackbarHolder from './SnackbarHolder.vue'

/**
 * Receives what a rejected action throws into Vue's error handler.
 */
const failures = vi.fn<(error: unknown) => void>()

beforeEach(() => {
  failures.mockReset()
  stubOperations({ getRootSettings: () => ({ isCustomerLoggedIn: false }) })
  mount(SnackbarHolder, { global: { config: { errorHandler: failures } } })
})

const find = (selector: string) => document.querySelector<HTMLElement>(selector)

it('shows one notice at a time, each until its answer has been carried out', async () => {
  const store = useSnackbarsStore()
  const work = new Deferred()
  // The first run fails at once; later ones stay pending until the test resolves work.
  const action = vi.fn<() => Promise<void>>().mockRejectedValueOnce(new Error('offline')).mockReturnValue(work.promise)
  store.show({ id: 'first', title: 'First', text: '', accept: { label: 'Do it', action } })
  store.show({ id: 'second', title: 'Second', text: '', cancel: { label: 'Close' } })
  await flushPromises()
  expect(document.querySelectorAll('.snackbar')).toHaveLength(1)
  // No cancel was given, so there is only the accept button.
  expect(find('.snackbar--first')?.querySelectorAll('button')).toHaveLength(1)

  find('.snackbar button')?.click()
  await flushPromises()
  expect(failures).toHaveBeenCalledOnce()
  // A failed action leaves the notice in place, so the customer can try again.
  expect(find('.snackbar--first')).not.toBeNull()

  find('.snackbar button')?.click()
  // The action is still running, so this click must not start it again: one failed run and one
  // pending make 2.
  find('.snackbar button')?.click()
  await flushPromises()
  expect(action).toHaveBeenCalledTimes(2)
  expect(find('.snackbar--first')).not.toBeNull()

  work.resolve()
  await flushPromises()
  find('.snackbar--second button')?.click()
  await flushPromises()
  expect(find('.snackbar')).toBeNull()
})

it('shows the frame when the first load waits for an answer behind the splash screen', async () => {
  const root = useRootStore()
  expect(root.isAppMainContentLoaded).toBe(false)
  // Settled from the start, because closing the notice rejects the promise and nothing else would
  // handle that.
  const answer = Promise.allSettled([useSnackbarsStore().showConnectionError()])
  await flushPromises()
  expect(root.isAppMainContentLoaded).toBe(true)
  find('.snackbar--connection-lost .snack-bar__close')?.click()
  expect(await answer).toMatchObject([{ status: 'rejected' }])
})
