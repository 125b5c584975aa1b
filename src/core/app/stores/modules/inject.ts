import { Getters } from './moduleClasses'
import type { RootStore } from './rootStore'
import { type StoreModule, useStoreModule } from './storeModule'

/**
 * Fills a property with the context of another module on the first read, which registers that module if need be:
 *
 *     @Inject(getPinCodeModule) readonly pinCodeModule!: PinCodeContext
 *
 * Write factories as `export function`: a constant is still empty while modules that inject each other are loading.
 */
export function Inject<Context>(factory?: () => StoreModule<Context>) {
  return <Name extends string>(prototype: { readonly [Key in Name]: Context }, name: Name): void => {
    if (!factory) return
    const contexts = new WeakMap<object, Context>()

    const read = (owner: object): Context => {
      const context = contexts.get(owner) ?? useStoreModule(factory)
      contexts.set(owner, context)
      return context
    }
    Object.defineProperty(prototype, name, {
      configurable: true,
      get(this: object) {
        return read(this)
      },
      set() {
        throw new TypeError(`Injected property "${name}" is readonly`)
      },
    })

    // Getters have no first use of their own: what they read must be there, and refresh itself, from the start.
    if (prototype instanceof Getters) {
      const init = prototype.$init
      prototype.$init = function $init(this: object, store: RootStore) {
        read(this)
        init.call(this, store)
      }
    }
  }
}
