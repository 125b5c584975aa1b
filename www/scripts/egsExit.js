// A game ends by opening an exit address in its frame. When that is this page, the window around the frame is told
// where the customer wants to go; the application goes on loading as usual.
'use strict'

{
  const marker = 'game-exit'
  const address = location.href

  if (window.top && window.top !== window && address.includes(marker)) {
    const parsed = readAddress(address)
    if (parsed && parsed.hash.includes(marker)) {
      const match = /[?&]url=([^&]*)/.exec(parsed.hash)
      const url = match ? match[1].replace(/%2F/g, '/') : null
      console.log('REDIRECT URL', url)
      // Games run on other origins, and the message holds nothing that is not in the address.
      window.top.postMessage({ type: 'game:exit', url }, '*')
      console.log('[EGS]: Exit game', address, parsed)
    }
  }

  /** Some games encode the address once more. */
  function readAddress(text) {
    try {
      return new URL(text.includes('%23') ? decodeURIComponent(text) : text)
    } catch {
      return undefined
    }
  }
}
