/*
 * Checks the browser helpers: cutting out a page's body, the address hash, new windows, file names
 * and the camera. What a test page cannot offer is replaced by plain objects, namely the opened
 * window and `navigator.mediaDevices`. The latter is put back after each test, since the camera
 * code reads it afresh at its calls.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { DomUtils, FileUtils, MediaHelper, openWindow, setUrlHash } from '.'

// In the third case the match starts at the last opening tag and runs to the last closing one,
// which keeps the inner "</body>".
it.each([
  { html: '<p>a</p>', body: '<p>a</p>' },
  { html: '<html><BODY class="x">\n<p>a</p></Body></html>', body: '\n<p>a</p>' },
  { html: '<body>a<body>b</body>c</body>d', body: 'b</body>c' },
  { html: '<body>never closed', body: '<body>never closed' },
])('takes the body of $html', ({ html, body }) => {
  expect(DomUtils.prepareSiteConfigHtml(html)).toBe(body)
})

it('puts a hash behind the address and takes it away', () => {
  const start = window.location.href
  setUrlHash('part2')
  expect(window.location.hash).toBe('#part2')
  setUrlHash()
  expect(window.location.href).toBe(start.split('#')[0])
})

it('opens outside pages without a hold on this one', () => {
  // `opener` starts out filled, so that the null below can only come from `openWindow`.
  const opened = { opener: window }
  const open = vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window)
  expect(openWindow('')).toBeNull()
  expect(open).not.toHaveBeenCalled()
  expect(openWindow('https://pay.example')).toBe(opened)
  expect(opened.opener).toBeNull()
})

// An extension needs at least one character after the last dot. `fileNameFromSrc` cuts at the
// first "@" and keeps the extension where there is none; `isImage` minds the case and wants the
// dot.
it.each([
  ['extension', 'scan.2.pdf', 'pdf'],
  ['extension', 'scan.', ''],
  ['extension', 'scan', ''],
  ['fileNameFromSrc', '/img/card@2x.png', 'card'],
  ['fileNameFromSrc', 'card@2x@3x.png', 'card'],
  ['fileNameFromSrc', '/img/card.png', 'card.png'],
  ['isImage', 'a.jpeg', true],
  ['isImage', 'a.PNG', false],
  ['isImage', 'png', false],
] as const)('%s of "%s"', (operation, name, result) => {
  expect(FileUtils[operation](name)).toBe(result)
})

it('names a picture that has no name by the moment', () => {
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  // The type becomes PNG whatever the blob said, and the size is that of the one character "x".
  const file = FileUtils.blobToFile(new Blob(['x'], { type: 'text/plain' }))
  expect(file).toMatchObject({ name: '1700000000000.png', type: 'image/png', lastModified: 1_700_000_000_000, size: 1 })
})

/**
 * `configurable` lets the next call define the property again and the clean-up delete it.
 */
const setDevices = (devices: unknown) =>
  Object.defineProperty(navigator, 'mediaDevices', { configurable: true, value: devices })
const ownDevices = Object.getOwnPropertyDescriptor(navigator, 'mediaDevices')
afterEach(() => {
  if (ownDevices) Object.defineProperty(navigator, 'mediaDevices', ownDevices)
  else Reflect.deleteProperty(navigator, 'mediaDevices')
})

it('turns the camera off even when the customer allows it too late', async () => {
  const track = { stop: vi.fn() }
  const getUserMedia = vi.fn().mockResolvedValue({ getTracks: () => [track] })
  setDevices({ getUserMedia })
  const camera = new MediaHelper()
  // Both calls are made before the answer arrives and share one request.
  const asked = [camera.getStream(), camera.getStream()]
  // No stream exists yet at this point; its tracks are stopped as soon as it comes.
  camera.stopStream()
  await Promise.all(asked)
  expect(getUserMedia).toHaveBeenCalledOnce()
  expect(track.stop).toHaveBeenCalledOnce()
})

it('asks for the camera again after a refusal', async () => {
  // The first request fails and later ones succeed, so a remembered refusal would fail the second
  // expectation.
  setDevices({ getUserMedia: vi.fn().mockRejectedValueOnce(new Error('NotAllowedError')).mockResolvedValue('stream') })
  const camera = new MediaHelper()
  await expect(camera.getStream()).rejects.toThrow('NotAllowedError')
  expect(await camera.getStream()).toBe('stream')
})

// Without `mediaDevices` or its `enumerateDevices` the answer is false and not an error; a
// microphone alone is no camera.
it.each([
  { devices: undefined, has: false },
  { devices: {}, has: false },
  { devices: { enumerateDevices: async () => [{ kind: 'audioinput' }] }, has: false },
  { devices: { enumerateDevices: async () => [{ kind: 'audioinput' }, { kind: 'videoinput' }] }, has: true },
])('finds a camera: $has', async ({ devices, has }) => {
  setDevices(devices)
  expect(await MediaHelper.hasCamera()).toBe(has)
})
