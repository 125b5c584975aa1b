/*
 * Runs `useSignIn` inside the setup of a mounted component that draws nothing, because the
 * composable needs a living component and an injected router. Unmounting that component is how a
 * test leaves the page.
 */
import { mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { routerKey } from 'vue-router'
import { useSignIn } from '../useSignIn'

/** The two ways in of the login page, without the page. */
export function openSignIn() {
  const navigate = vi.fn<(to: unknown) => Promise<void>>()
  // `replace` and `push` share one spy, so `navigate` records both.
  const router = { replace: navigate, push: navigate, onError: () => () => {} }
  let ways!: ReturnType<typeof useSignIn>
  const setup = () => {
    ways = useSignIn({ emptyPassword: () => {} })
    return () => null
  }
  const screen = mount({ setup }, { global: { provide: { [routerKey]: router } } })
  return { ...ways, leave: () => screen.unmount(), navigate }
}
