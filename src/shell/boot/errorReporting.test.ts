import { ErrorHandlerType, IgnoredErrorType } from '@/api'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { standInPhone } from '@/device/testing/standInPhone'
import { expect, it, vi } from 'vitest'
import { startErrorReporting } from './startErrorReporting'

interface Options {
  beforeSend: (event: unknown, hint: { originalException: unknown }) => unknown
}

async function start(enabled: boolean) {
  const init = vi.fn<(options: object) => void>()
  standInPhone({ errorReporting: { init } })
  const settings = {
    enabled,
    errorHandlerType: ErrorHandlerType.SENTRY,
    params: [{ key: 'dsn', value: 'https://reports.test' }],
    ignoredErrors: [{ error: 'ResizeObserver', type: IgnoredErrorType.TEXT }],
    browserTracingEnabled: false,
  }
  await receiveSiteConfig({ errorHandler: { settings } })
  await startErrorReporting()
  return init
}

it('starts no reporter that the site does not want', async () => {
  expect(await start(false)).not.toHaveBeenCalled()
})

it('reports without secrets, and not what the site ignores', async () => {
  const init = await start(true)
  expect(init).toHaveBeenCalledWith(
    expect.objectContaining({
      dsn: 'https://reports.test',
      initialScope: { tags: { release: expect.any(String), platform: 'cordova', layout: 'phone', cl: '' } },
    }),
  )
  const [[options]] = init.mock.calls as [[Options]]
  const send = (message: string) =>
    options.beforeSend({ message, extra: { password: 'secret' } }, { originalException: new Error(message) })
  expect(send('ResizeObserver loop')).toBeNull()
  expect(send('Broken')).toEqual({ message: 'Broken', extra: { password: '[hidden]' } })
})
