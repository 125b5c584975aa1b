import { getActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { installGlobals } from './globals'

it('writes amounts in templates without a warning', () => {
  const app = createApp({ render: (page: { $formatMoney: (amount: number) => string }) => page.$formatMoney(5) })
  installGlobals(app, getActivePinia()!)
  const warnHandler = vi.fn()
  app.config.warnHandler = warnHandler
  const place = document.createElement('div')
  app.mount(place)
  expect(place.textContent).toMatch(/^5\s₽$/)
  expect(warnHandler).not.toHaveBeenCalled()
})
