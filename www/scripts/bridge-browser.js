// Stands in for the phone in an ordinary browser: fills every plug-in that nobody has put in place before, and fires
// "deviceready". The package has the native shell's own bridge instead and never contains this file.
'use strict'

{
  // A watched window that has come back to the application: its owner mostly closes it now, before a second
  // application starts in it. A foreign page around this one is no owner.
  window.frameElement?.dispatchEvent(new Event('arrive'))

  const openWindow = window.open.bind(window)
  const plugins = (window.phonePlugins = window.phonePlugins || {})
  const fill = (name, make) => {
    if (plugins[name] === undefined) plugins[name] = make()
  }

  fill('keyStore', makeKeyStore)
  fill('uniqueDeviceId', readDeviceId)
  const chosenFiles = makeChosenFiles()
  fill('camera', () => ({
    async getPicture() {
      const picture = await chosenFiles.choose('image/*', 'environment')
      if (!picture) throw 'No Image Selected'
      return picture.uri
    },
  }))
  fill('files', () => ({
    choose: (accept) => chosenFiles.choose(accept),
    read: (uri) => chosenFiles.read(uri),
    async download({ url, target }) {
      // Not in the document, so the application's own handling of links leaves this tap alone.
      const link = document.createElement('a')
      Object.assign(link, { href: url, download: target.split('/').pop(), target: '_blank', rel: 'noopener' })
      link.click()
      return url
    },
  }))
  fill('clipboard', () => ({ copy: copyText }))
  fill('cookies', () => ({ get: async (origin) => (origin === location.origin ? document.cookie : '') }))
  fill('browser', () => ({
    open(url, target, { addressBar = true } = {}) {
      // A window opened without a tap is blocked, so the flows that watch their window get a frame.
      return target === '_blank' && !addressBar ? openFrame(url) : openTab(url)
    },
  }))
  fill('identityVerification', () => ({
    launch: ({ url, token }) => new Promise((resolve) => openFrame(`${url}#${token}`).on('exit', resolve)),
  }))
  fill('appLauncher', () => ({ canLaunch: () => Promise.reject('No packages in a browser') }))
  fill('theme', () => ({ isDark: async () => matchMedia('(prefers-color-scheme: dark)').matches }))
  // Only on request, as the page /backend makes it: a phone with pushes asks for the permission at every start.
  if (/[?&]pushes\b/.test(location.hash)) sessionStorage.setItem('push-permission', readPushPermission() ?? 'ask')
  if (readPushPermission()) fill('messaging', makeMessaging)
  announceReady()

  function readPushPermission() {
    try {
      return sessionStorage.getItem('push-permission')
    } catch {
      return null
    }
  }

  /** Pushes come from the local back end, and the browser's own question stands in for the phone's. */
  function makeMessaging() {
    const token = makeUuid()
    const pushes = new EventTarget()
    const socket = new WebSocket(`${location.origin.replace('http', 'ws')}/backend/pushes/${token}`)
    socket.onmessage = (message) => {
      const { event, data } = JSON.parse(message.data)
      pushes.dispatchEvent(new CustomEvent(event, { detail: data }))
    }
    return {
      isSupported: async () => true,
      getPermission: async () => readPushPermission(),
      async requestPermission() {
        if (readPushPermission() === 'ask') {
          sessionStorage.setItem('push-permission', confirm('Allow notifications?') ? 'granted' : 'denied')
          setTimeout(() => document.dispatchEvent(new Event('resume')))
        }
        return readPushPermission() === 'granted' ? 'OK' : 'DENIED'
      },
      getToken: async () => token,
      on: (event, handler) => pushes.addEventListener(event, ({ detail }) => handler(detail)),
    }
  }

  /** Fires "deviceready" once; whoever listens later is called in a turn of its own. */
  function announceReady() {
    const ready = new Event('deviceready')
    let isReady = false
    const addListener = document.addEventListener
    document.addEventListener = function (type, listener, options) {
      if (type !== 'deviceready' || !isReady) return addListener.call(this, type, listener, options)
      setTimeout(() => (listener.handleEvent ? listener.handleEvent(ready) : listener.call(document, ready)))
    }
    // The deferred bundle has run by then.
    addListener.call(document, 'DOMContentLoaded', () => {
      isReady = true
      document.dispatchEvent(ready)
    })
  }

  /**
   * A database whose values are encrypted with a key that scripts can use but not read. Without encryption (a page
   * from an insecure origin) or without a database the entries live as long as the page.
   */
  function makeKeyStore() {
    const memory = new Map()
    const inMemory = {
      get: async (key) => memory.get(key) ?? null,
      set: async (key, value) => void memory.set(key, value),
      remove: async (key) => void memory.delete(key),
    }
    if (!window.crypto?.subtle || !window.indexedDB) return inMemory

    let opening
    const open = () => (opening ??= openEncrypted())
    const withDatabase = async (use, otherwise) => {
      let opened
      try {
        opened = await open()
      } catch (error) {
        console.warn('The key store keeps its entries in memory only', error)
        return otherwise()
      }
      return use(opened)
    }

    return {
      get: (key) =>
        withDatabase(
          async ({ database, secretKey }) => {
            const entry = await ask(database, 'readonly', 'entries', (store) => store.get(key))
            if (!entry) return null
            const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: entry.iv }, secretKey, entry.data)
            return new TextDecoder().decode(plain)
          },
          () => inMemory.get(key),
        ),
      set: (key, value) =>
        withDatabase(
          async ({ database, secretKey }) => {
            const iv = crypto.getRandomValues(new Uint8Array(12))
            const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, secretKey, new TextEncoder().encode(value))
            await ask(database, 'readwrite', 'entries', (store) => store.put({ iv, data }, key))
          },
          () => inMemory.set(key, value),
        ),
      remove: (key) =>
        withDatabase(
          async ({ database }) => void (await ask(database, 'readwrite', 'entries', (store) => store.delete(key))),
          () => inMemory.remove(key),
        ),
    }

    async function openEncrypted() {
      const request = indexedDB.open('key-store', 1)
      request.onupgradeneeded = () => {
        request.result.createObjectStore('keys')
        request.result.createObjectStore('entries')
      }
      const database = await answerOf(request)
      const readKey = () => ask(database, 'readonly', 'keys', (store) => store.get('main'))
      let secretKey = await readKey()
      if (!secretKey) {
        const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
        // Another tab may have been faster: the key that is stored first counts.
        await ask(database, 'readwrite', 'keys', (store) => store.add(made, 'main')).catch(() => {})
        secretKey = await readKey()
      }
      return { database, secretKey }
    }
  }

  /** Settles when the transaction has ended, so that a reported write is on the disk. */
  function ask(database, mode, storeName, request) {
    return new Promise((resolve, reject) => {
      const transaction = database.transaction(storeName, mode)
      const asked = request(transaction.objectStore(storeName))
      transaction.oncomplete = () => resolve(asked.result)
      transaction.onabort = () => reject(transaction.error)
    })
  }

  function answerOf(request) {
    return new Promise((resolve, reject) => {
      request.onsuccess = () => resolve(request.result)
      request.onerror = () => reject(request.error)
    })
  }

  async function readDeviceId() {
    const key = 'uniqueDeviceId'
    const stored = await plugins.keyStore.get(key).catch(() => null)
    if (stored) return stored
    const made = makeUuid()
    await plugins.keyStore.set(key, made).catch(() => {})
    return made
  }

  /** `randomUUID` exists on secure pages only. */
  function makeUuid() {
    const bytes = crypto.getRandomValues(new Uint8Array(16))
    bytes[6] = (bytes[6] & 0x0f) | 0x40
    bytes[8] = (bytes[8] & 0x3f) | 0x80
    const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
    return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
  }

  function makeChosenFiles() {
    const files = new Map()
    let endEarlierChoice = () => {}
    return {
      choose(accept = '', capture = '') {
        // Browsers before 2023 do not report a cancelled choice; the next one ends it.
        endEarlierChoice()
        return new Promise((resolve) => {
          endEarlierChoice = () => resolve(null)
          const input = document.createElement('input')
          input.type = 'file'
          input.accept = accept
          if (capture) input.setAttribute('capture', capture)
          input.addEventListener('cancel', () => resolve(null))
          input.addEventListener('change', () => {
            const file = input.files[0]
            if (!file) return resolve(null)
            const uri = URL.createObjectURL(file)
            files.set(uri, file)
            resolve({ uri, name: file.name, mediaType: file.type })
          })
          input.click()
        })
      },
      async read(uri) {
        const file = files.get(uri)
        if (!file) throw { code: 1, message: 'File not found' }
        return file
      },
    }
  }

  async function copyText(text) {
    try {
      await navigator.clipboard.writeText(text)
    } catch {
      // Insecure pages have no clipboard of their own, and the right to it can be refused.
      const field = document.createElement('textarea')
      field.value = text
      field.readOnly = true
      Object.assign(field.style, { position: 'fixed', top: '0', opacity: '0' })
      const focused = document.activeElement
      document.body.append(field)
      field.select()
      const isCopied = document.execCommand('copy')
      field.remove()
      focused?.focus?.()
      if (!isCopied) throw 'The browser refused the clipboard'
    }
  }

  function openTab(url) {
    openWindow(url, '_blank', 'noopener')
    const notHere = () => Promise.reject('A tab of its own is out of reach')
    return { on() {}, off() {}, runScript: notHere, close() {} }
  }

  function openFrame(url) {
    const handlers = { loadstart: new Set(), loadstop: new Set(), loaderror: new Set(), exit: new Set() }
    const emit = (event, data) => [...handlers[event]].forEach((handler) => handler(data))

    const cover = document.createElement('div')
    Object.assign(cover.style, {
      position: 'fixed',
      inset: '0',
      zIndex: '1000',
      display: 'flex',
      flexDirection: 'column',
      background: '#ffffff',
    })
    const closeButton = document.createElement('button')
    closeButton.type = 'button'
    closeButton.textContent = '✕'
    closeButton.setAttribute('aria-label', 'Close')
    Object.assign(closeButton.style, {
      alignSelf: 'flex-end',
      width: '48px',
      height: '48px',
      border: '0',
      background: 'none',
      color: '#16191d',
      fontSize: '20px',
    })
    const frame = document.createElement('iframe')
    frame.name = `in-app-browser-${makeUuid()}`
    frame.title = 'Browser'
    // A foreign page must not carry the application around it away. Own pages would only earn a warning in the console.
    const guard = ({ protocol, origin }) => {
      if (protocol === 'about:' || origin === location.origin) return
      frame.setAttribute('sandbox', 'allow-forms allow-scripts allow-same-origin allow-popups allow-modals')
    }
    Object.assign(frame.style, { flex: '1', width: '100%', border: '0' })

    const close = () => {
      if (!cover.isConnected) return
      window.removeEventListener('message', hear)
      cover.remove()
      emit('exit', {})
    }
    closeButton.addEventListener('click', close)
    let isAnnounced = false
    const announce = (address) => {
      if (!isAnnounced) emit('loadstart', { url: address })
      isAnnounced = true
    }
    frame.addEventListener('arrive', () => announce(frame.contentWindow.location.href))
    frame.addEventListener('load', () => {
      let address
      try {
        address = frame.contentWindow.location.href
      } catch {
        return // A foreign page: where it leads is not ours to see.
      }
      // An empty page has loaded before the caller could listen.
      setTimeout(() => {
        if (!cover.isConnected) return
        announce(address)
        isAnnounced = false
        emit('loadstop', { url: address })
      })
    })
    // The pages of the local back end say themselves where they are: from a packaged page it has another origin.
    const hear = ({ source, origin, data }) => {
      if (source !== frame.contentWindow || origin === location.origin || typeof data?.arrivedAt !== 'string') return
      if (new URL(data.arrivedAt).origin === origin) emit('loadstart', { url: data.arrivedAt })
    }
    window.addEventListener('message', hear)
    guard(new URL(url, location.href))
    frame.src = url
    cover.append(closeButton, frame)
    document.body.append(cover)

    return {
      on: (event, handler) => void handlers[event].add(handler),
      off: (event, handler) => void handlers[event].delete(handler),
      runScript: () => Promise.reject('The content security policy allows no added scripts'),
      submitForm(html, formName) {
        // Only what the form sends is taken over: the rest of the document would run with this page's rights.
        // Merely parsing its styles would offend the content security policy.
        const markup = html.replace(/^<style>[^<]*<\/style>/, '')
        const source = new DOMParser().parseFromString(markup, 'text/html').forms.namedItem(formName)
        if (!source) throw new Error(`The document has no form "${formName}"`)
        const address = new URL(source.getAttribute('action') || '', location.href)
        if (!/^https?:$/.test(address.protocol)) throw new Error('The form leads to no web page')
        guard(address)
        const form = document.createElement('form')
        form.action = address.href
        form.method = source.method
        form.enctype = source.enctype
        form.acceptCharset = source.acceptCharset
        form.target = frame.name
        for (const [name, value] of new FormData(source)) {
          const field = document.createElement('input')
          Object.assign(field, { type: 'hidden', name, value })
          form.append(field)
        }
        cover.append(form)
        // A field named "submit" hides the form's own function.
        HTMLFormElement.prototype.submit.call(form)
        form.remove()
      },
      close,
    }
  }
}
