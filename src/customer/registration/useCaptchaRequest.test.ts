import { GqlApiCaptchaRequiredError } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { onPage } from '@/core/app/testing/onPage'
import { CaptchaRequesterStrategy } from '@/customer/session'
import { provideFormNeighbours } from '@/forms/core/formNeighbours'
import { beforeEach, expect, it, vi } from 'vitest'
import { useCaptchaRequest } from './useCaptchaRequest'

const solveCaptcha = vi.fn<() => Promise<string | undefined>>()
const request = vi.fn(async () => {})

function openScreen() {
  const { page, used } = onPage(() => useCaptchaRequest(CaptchaRequesterStrategy.REGISTRATION))
  return { ...used, close: () => page.unmount() }
}

beforeEach(() => {
  request.mockClear()
  provideFormNeighbours({ solveCaptcha: solveCaptcha.mockReset() })
  vi.spyOn(useSiteConfigStore(), 'captcha', 'get').mockReturnValue({ registrationCaptchaStatus: 'ENFORCED' } as never)
})

it('sends nothing after a closed challenge, and one answer releases one request', async () => {
  const { send, isPending } = openScreen()
  solveCaptcha.mockResolvedValueOnce(undefined).mockResolvedValue('token')
  expect(await send(request, { isFirstSend: true })).toBe(false)
  expect(isPending.value).toBe(false)

  await Promise.all([send(request, { isFirstSend: true }), send(request, { isFirstSend: true })])
  expect(request.mock.calls).toEqual([['token', 'RECAPTCHA']])
})

it('takes back an answer that comes after the screen was left', async () => {
  const { send, close } = openScreen()
  const undo = vi.fn()
  expect(await send(async () => close(), { undo })).toBe(false)
  expect(undo).toHaveBeenCalledOnce()
})

it('sends nothing after a challenge that outlived its screen, and asks for none once that is gone', async () => {
  const over = openScreen()
  solveCaptcha.mockImplementation(async () => {
    over.close()
    return 'token'
  })
  expect(await over.send(request, { isFirstSend: true })).toBe(false)
  expect(request).not.toHaveBeenCalled()

  const next = openScreen()
  const sending = next.send(async () => {
    next.close()
    throw new GqlApiCaptchaRequiredError({ extensions: { errorCode: 'CAPTCHA_NEEDED', message: 'No' } })
  })
  expect(await sending).toBe(false)
  expect(solveCaptcha).toHaveBeenCalledOnce()
})
