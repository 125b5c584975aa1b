import { build } from 'vite'

const outDir = '.cache/gallery'
const typed = {
  nickname: 'Верхнеозёрский',
  email: 'name@example.org',
  suffix: '9123456789',
  newPassword: 'Abcdefg12345',
}

/** No page of the application has a form of 20 fields; the gallery's has every widget. */
export async function buildGallery() {
  await build({ logLevel: 'error', build: { outDir, rollupOptions: { input: 'gallery.html' } } })
  return outDir
}

/** From each key until the frame that shows it has been drawn. */
function watchKeys() {
  window.keyTimes = []
  document.addEventListener(
    'beforeinput',
    ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.keyTimes.push(performance.now() - timeStamp))),
    true,
  )
}

async function typeAll(page) {
  for (const [name, text] of Object.entries(typed)) {
    const field = page.locator(`.form input[name=${name}]`).first()
    await field.fill('')
    await page.waitForTimeout(500)
    await field.pressSequentially(text, { delay: 150 })
  }
}

/** The time of every key typed into fields of four kinds, with the processor slowed 4 times. */
export async function measureFormTyping(browser, origin) {
  const page = await browser.newPage({ viewport: { width: 412, height: 915 } })
  try {
    await page.goto(`${origin}/gallery.html?story=VForm`, { waitUntil: 'networkidle' })
    const session = await page.context().newCDPSession(page)
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await page.evaluate(watchKeys)
    await typeAll(page)
    return await page.evaluate(() => window.keyTimes)
  } finally {
    await page.close()
  }
}
