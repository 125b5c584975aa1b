/*
 * Checks the Vue helpers inside small mounted components, because directives, injection and
 * lifecycle hooks work only there. Most tests change a ref or a prop, wait for Vue to draw, and
 * then read the attributes, the classes or a list of recorded moments. `useAwaitCondition` runs in
 * a bare effect scope instead, and `hasSlot` is called directly with slots made by hand.
 */
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import {
  createCommentVNode,
  Fragment,
  defineComponent,
  effectScope,
  h,
  inject,
  KeepAlive,
  nextTick,
  shallowRef,
  withDirectives,
  type Slots,
} from 'vue'
import {
  createDirectionDirective,
  dataTestDirective,
  hasSlot,
  injectDefaultAction,
  LifecycleHook,
  onLifecycle,
  useAwaitCondition,
  useDeactivatedFlag,
  useIsStanding,
  type DirectionDirectiveOptions,
  type DirectionValue,
} from '.'

it('writes marks for browser tests and passes over what makes no attribute', async () => {
  const page = mount(
    defineComponent({
      props: { mark: { type: Object, required: true } },
      // The mark is read while drawing, so `setProps` leads to an update of the directive.
      setup: (props) => () => withDirectives(h('p'), [[dataTestDirective, props.mark]]),
    }),
    { props: { mark: { id: 1 } } },
  )
  // An `id` without `el` writes nothing.
  expect(page.html()).toBe('<p></p>')
  await page.setProps({ mark: { el: 'row', 'a b': 'x', id: 7 } })
  // "a b" is left out: a space cannot stand in an attribute name.
  expect(page.attributes()).toEqual({ 'data-test-el': 'row', 'data-test-attr-id': '7' })
})

it('tells a page that is kept alive when it is shown and hidden', async () => {
  const moments: string[] = []
  let isInactive = shallowRef<boolean>() as Readonly<{ value: boolean | undefined }>
  const Page = defineComponent({
    setup() {
      // The hooks are registered during set-up, yet "beforeCreate" and "created" are expected as
      // well, ahead of the mounting.
      onLifecycle(Object.values(LifecycleHook), (hook) => moments.push(hook))
      isInactive = useDeactivatedFlag()
      return () => h('p')
    },
  })
  const isShown = shallowRef(true)
  // `KeepAlive` puts the page aside instead of destroying it, so `isInactive` belongs to the same
  // instance throughout.
  const app = mount(() => h(KeepAlive, () => (isShown.value ? h(Page) : undefined)))
  expect(moments).toEqual(['beforeCreate', 'created', 'beforeMount', 'mounted', 'activated'])
  expect(isInactive.value).toBe(false)

  isShown.value = false
  await nextTick()
  expect(isInactive.value).toBe(true)
  isShown.value = true
  await nextTick()
  expect(isInactive.value).toBe(false)
  app.unmount()
  // The first five moments were checked above. Removing the application also deactivates the page
  // shown, between "beforeUnmount" and "unmounted".
  expect(moments.slice(5)).toEqual(['deactivated', 'activated', 'beforeUnmount', 'deactivated', 'unmounted'])
})

it('reports a missing operation when it is called', () => {
  let remove = () => {}
  // The last argument of `inject` makes Vue call the default as a factory, and `remove` is what
  // the factory returns. Mounting must therefore pass without an error; only the call throws.
  mount(() =>
    h(defineComponent(() => ((remove = inject('removeBet', injectDefaultAction('removeBet'), true)), () => null))),
  )
  expect(remove).toThrow('"removeBet" action is not provided')
})

/**
 * Vue draws such a comment in place of an element whose `v-if` is false.
 */
const comment = createCommentVNode('v-if')

// Comments count as nothing even inside a fragment, but do not hide an element beside them. The
// last slot takes `size` out of its argument, so it would fail if called without one.
it.each<{ drawn: string; slots: Slots; has: boolean }>([
  { drawn: 'nothing for want of the slot', slots: {}, has: false },
  { drawn: 'a comment', slots: { icon: () => [comment] }, has: false },
  { drawn: 'another, empty slot', slots: { icon: () => [h(Fragment, [comment])] }, has: false },
  { drawn: 'an element', slots: { icon: ({ size }) => [comment, h('i', size)] }, has: true },
])('a slot that draws $drawn has content: $has', ({ slots, has }) => {
  expect(hasSlot(slots, 'icon')).toBe(has)
})

it('resumes all who wait, in their order, within the change', async () => {
  // Takes the place of a component: stopping it at the end of the test ends the watching.
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const count = shallowRef(0)
  const { awaitCondition } = scope.run(() => useAwaitCondition({ value: count, condition: (now) => now > 1 }))!
  const order: string[] = []
  // The first in line throws; that must reject its own promise and not hold up the two behind it.
  const broken = awaitCondition(() => {
    throw new Error('no screen')
  })
  const first = awaitCondition(() => order.push('first'))
  const second = awaitCondition((value) => order.push(`second ${value}`))
  count.value = 1
  expect(order).toEqual([])
  count.value = 2
  // The value is back at 0 before any promise can go on. The callbacks must have run within the
  // line above, and the promises must give the 2 that met the condition.
  count.value = 0
  expect(order).toEqual(['first', 'second 2'])
  await expect(broken).rejects.toThrow('no screen')
  expect(await Promise.all([first, second])).toEqual([2, 2])

  // The condition already holds, so there is no change to wait for.
  count.value = 5
  expect(await awaitCondition()).toBe(5)
})

const mountPrice = (options: DirectionDirectiveOptions, price: DirectionValue) => {
  const vDirection = createDirectionDirective(options)
  return mount(
    defineComponent({
      props: { price: { type: Object } },
      setup: (props) => () => withDirectives(h('b'), [[vDirection, props.price]]),
    }),
    { props: { price } },
  )
}
const classes = { moveUp: 'up', moveDown: 'down' }

it('marks a price for three seconds after its last move', async () => {
  vi.useFakeTimers()
  // A first value has nothing to be compared with and gets no mark.
  const price = mountPrice({ ...classes, autoDirection: true }, { value: 1.5 })
  expect(price.classes()).toEqual([])
  await price.setProps({ price: { value: 1.6 } })
  vi.advanceTimersByTime(2000)
  await price.setProps({ price: { value: 1.7 } })
  // 4999 ms after the first move but only 2999 after the second, which started the three seconds
  // anew.
  vi.advanceTimersByTime(2999)
  expect(price.classes()).toEqual(['up'])
  // A price that loses its value counts as a fall.
  await price.setProps({ price: {} })
  expect(price.classes()).toEqual(['down'])
  vi.advanceTimersByTime(3000)
  expect(price.classes()).toEqual([])
})

it('takes the direction from its owner', async () => {
  const price = mountPrice({ ...classes, upDirection: 'UP', downDirection: 'DOWN' }, { value: 1, moveTo: 'UP' })
  // Without `autoDirection` the numbers do not matter: 1 to 2 gives no mark, and 2 to 3 is marked
  // as down.
  await price.setProps({ price: { value: 2, moveTo: 'SAME' } })
  expect(price.classes()).toEqual([])
  await price.setProps({ price: { value: 3, moveTo: 'DOWN' } })
  expect(price.classes()).toEqual(['down'])
})

it('lets a page stand from its set-up on, but not while it is put aside or after it has gone', async () => {
  const isShown = shallowRef(true)
  let isStanding = () => false
  const Page = defineComponent(() => {
    isStanding = useIsStanding()
    // Already true during set-up, before the page is mounted.
    expect(isStanding()).toBe(true)
    return () => h('p')
  })
  const frame = mount(() => h(KeepAlive, () => (isShown.value ? h(Page) : null)))

  // Hidden first, then shown again; the kept page is not set up anew, so the same function must
  // answer both times.
  for (const shown of [false, true]) {
    isShown.value = shown
    await nextTick()
    expect(isStanding()).toBe(shown)
  }
  frame.unmount()
  expect(isStanding()).toBe(false)
})
