import { getApiClient, getBaseRestClient } from '@/api/client'
import { Deferred } from '@/core/async'
import { useI18n } from '@/core/app/i18n'
import { provideChunkErrorResolver } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { randomUuid } from '@/core/utils/text'
import { getBackupConfig } from '@/device/plugins'
import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { recordConnectionError } from './connectionErrorRecord'
import type { Snackbar } from './snackbar'

interface Question {
  bar: Snackbar
  answer: Deferred
}

/**
 * The snack bars, and the question that all requests and pages wait for while the connection is lost:
 *
 *     no question ── a failure ──▶ bar in the list, callers wait ── retry ──▶ callers try again
 *                                        │                   └───── close ──▶ callers fail
 *                                        └── another failure: one more caller of the same question
 *
 * Nothing else answers it: a bet must not go out minutes later because a tunnel has ended. A login or logout closes it,
 * since the question was for the customer before.
 */
export const useSnackbarsStore = defineStore('snackbars', () => {
  const { $t } = useI18n()
  const auth = useAuthStore()
  const snackbars = shallowRef<readonly Snackbar[]>([])
  let isHolderMounted = false
  let connectionLostRoute = ''
  let question: Question | undefined

  /** A bar that is already in the list stays as it is. */
  function show({ id = randomUuid(), ...fields }: Omit<Snackbar, 'id'> & { id?: string | undefined }): Snackbar {
    const listed = snackbars.value.find((bar) => bar.id === id)
    return listed ?? add({ ...fields, id })
  }

  function add(bar: Snackbar): Snackbar {
    snackbars.value = [...snackbars.value, bar]
    return bar
  }

  async function hide(id: string): Promise<void> {
    const bar = snackbars.value.find((listed) => listed.id === id)
    if (bar) await hideBar(bar)
  }

  async function hideBar(bar: Snackbar): Promise<void> {
    try {
      await bar.onHide?.()
    } finally {
      // Only this one: the connection may have been lost again meanwhile, and that bar has the same id.
      snackbars.value = snackbars.value.filter((listed) => listed !== bar)
    }
  }

  /**
   * Ends when the customer wants to try again, fails when they do not. While nothing on the screen could ask them, it
   * fails at once, so that the start-up ends on its own error page and not behind the splash screen.
   */
  function showConnectionError(isCancelHidden = false, error?: Error): Promise<void> {
    recordConnectionError(error)
    if (!isHolderMounted) return Promise.reject(new Error('No snack bar can be shown yet'))
    question ??= ask()
    if (isCancelHidden) removeCancel(question)
    return question.answer.promise
  }

  function ask(): Question {
    const answer = new Deferred()
    // The question is forgotten before its callers hear the answer: whoever fails again at once needs a new one.
    const end = (settle: () => void) => {
      if (question?.answer === answer) question = undefined
      stopWatching()
      settle()
    }
    const restart = () => {
      reload()
      answer.reject(new Error('Reload window from snackbar'))
    }
    const cancel = async () => end(() => answer.reject(new Error('Snackbar canceled')))

    // Not by `show`: an answered bar may still be on its way out.
    const bar = add({
      id: 'connection-lost',
      title: $t('DUV2_CONNECTION_ERROR_CAPTION'),
      text: $t('DUV2_CONNECTION_ERROR_DESCRIPTION'),
      iconName: 'attention',
      kind: 'error',
      accept: {
        label: $t('DUV2_CONNECTION_ERROR_BTN_RETRY'),
        // Another domain can take over only while the application starts.
        action: async () => end(getBackupConfig().isEnabled ? restart : answer.resolve),
      },
      cancel: { label: $t('JSP_PCL_FBOT_CLOSE'), action: cancel },
      // Changes nothing after an answer; a bar that is hidden without one must not leave its callers waiting.
      onHide: cancel,
    })
    const asked: Question = { bar, answer }
    const stopWatching = watch(
      () => auth.isLoggedIn,
      () => void hideBar(asked.bar),
      { flush: 'sync' },
    )
    return asked
  }

  function removeCancel(asked: Question) {
    const { cancel: _, ...bar } = asked.bar
    snackbars.value = snackbars.value.map((listed) => (listed === asked.bar ? bar : listed))
    asked.bar = bar
  }

  function reload() {
    if (connectionLostRoute) window.location.hash = connectionLostRoute
    window.location.reload()
  }

  /** For the component that draws the bars: nobody waits for an answer that cannot be given. */
  async function setHolderMounted(isMounted: boolean): Promise<void> {
    isHolderMounted = isMounted
    if (!isMounted && question) await hideBar(question.bar)
  }

  const askToRetry = (error: Error) => showConnectionError(false, error)
  for (const client of [getApiClient(), getBaseRestClient()]) client.setConnectionErrorResolver(askToRetry)
  provideChunkErrorResolver(async (error, needsRestart) => {
    if (!needsRestart) {
      const { isLoggedIn } = auth
      return askToRetry(error).catch((reason: unknown) => {
        // Code belongs to nobody: whoever has come or gone meanwhile still needs their page.
        if (isLoggedIn === auth.isLoggedIn) throw reason
      })
    }
    // The customer has just asked to try again.
    reload()
    throw new Error('Reload window for code that has failed')
  })

  return {
    snackbars,
    show,
    hide,
    showConnectionError,
    /** The page that is being opened; a reload goes on to it. Empty when none is. */
    setConnectionLostRoute: (path: string) => void (connectionLostRoute = path),
    setHolderMounted,
  }
})
