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
  { where: 'the root component', component: Broken, fails: true },
  { where: 'a part of the page', component: defineComponent({ render: () => h('main', [h(Broken)]) }), fails: false },
])('tells of a start that failed in $where: $fails', ({ component, fails }) => {
  const app = createApp(component)
  const errorHandler = vi.fn()
  app.config.errorHandler = errorHandler
  const mount = () => mountApp(app, document.createElement('div'))
  if (fails) expect(mount).toThrow('Broken')
  else mount()
  expect(errorHandler).toHaveBeenCalledOnce()
})
