import { expect, it, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { mountApp } from './mountApp'

const Broken = defineComponent({
  setup() {
    throw new Error('Broken')
  },
  render: () => null,
})

it.each([
  { where: 'the root component', component: Broken, failure: 'Broken' },
  { where: 'a part of the page', component: defineComponent({ render: () => h('main', [h(Broken)]) }) },
])('tells of a start that failed in $where: $failure', ({ component, failure }) => {
  const app = createApp(component)
  const errorHandler = vi.fn()
  app.config.errorHandler = errorHandler
  let told: unknown
  try {
    mountApp(app, document.createElement('div'))
  } catch (error) {
    told = (error as Error).message
  }
  expect(told).toBe(failure)
  expect(errorHandler).toHaveBeenCalledOnce()
})
