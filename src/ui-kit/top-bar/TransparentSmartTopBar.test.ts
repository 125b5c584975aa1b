/*
 * Mounts the bar under a keyed host, sends scroll events over the bus, and after each step
 * compares two results: whether the scrolled class is drawn and what the status bar plugin was
 * last told. The plugin stub, the bus and the stored light theme are all set up before the mount.
 */
import { Theme } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { waitBrowserRedraw } from '@/core/utils/dom'
import type { PhonePlugins } from '@/device/plugins'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, shallowRef } from 'vue'
import TransparentSmartTopBar from './TransparentSmartTopBar.vue'

it('takes colour over a picture with the first pixel, and the phone its status bar with it', async () => {
  stubOperations({ setCoookie: () => ({ cookies: [] }) })
  // Stays undefined until the plugin is called, so the first expectation also shows that mounting
  // alone sets the status bar.
  let hasDarkText: boolean | undefined
  const setDarkContent = (isDark: boolean) => (hasDarkText = isDark)
  vi.stubGlobal('phonePlugins', { statusBar: { setDarkContent } } satisfies PhonePlugins)
  useEventsBus().initialize()
  localStorage.setItem('theme', Theme.LIGHT)

  const openPage = shallowRef(1)
  // A new key replaces the bar instead of updating it, and 0 draws none, which shows what an
  // unmount alone leaves behind.
  const screen = mount(() => openPage.value > 0 && h(TransparentSmartTopBar, { key: openPage.value, title: 'Кубок' }))
  async function look() {
    await waitBrowserRedraw()
    await waitBrowserRedraw()
    return { isOpaque: screen.find('.top-bar-view--scrolled').exists(), hasDarkText }
  }
  const scroll = (scrollTop: number) =>
    useEventsBus().emit(AppBusEvent.LAYOUT_CONTENT_SCROLL, { scrollTop, offsetHeight: 0, scrollHeight: 0 })

  expect(await look()).toEqual({ isOpaque: false, hasDarkText: false })
  scroll(1)
  expect(await look()).toEqual({ isOpaque: true, hasDarkText: true })
  scroll(0)
  expect(await look()).toEqual({ isOpaque: false, hasDarkText: false })

  // The next page has such a bar too: the one that goes must not have the last word.
  openPage.value = 2
  expect(await look()).toEqual({ isOpaque: false, hasDarkText: false })
  openPage.value = 0
  expect(await look()).toEqual({ isOpaque: false, hasDarkText: true })
})
