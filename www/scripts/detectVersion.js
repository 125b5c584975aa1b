// Android before 7, and any phone whose web view is older than the build's target, can't run the application: say so
// instead of showing a broken page.
// Such a web view can be ten years old, so this script keeps to the language of that time.
'use strict'

{
  // The target of the build in vite.config.ts.
  const oldestChrome = 94

  const texts = {
    ru: {
      title: 'Обновите ваше устройство',
      text: 'Эта версия Android больше не поддерживается. Пожалуйста, обновите ваше устройство до последней версии, чтобы использовать наше приложение, или откройте сайт БК Зарн через браузер. ',
      update: 'обновить',
      browser: 'открыть в браузере',
    },
    en: {
      title: 'Update your device',
      text: 'This version of Android is no longer supported. Please update your device to the latest version to use our application, or open the Zarn BC website through the browser.',
      update: 'update',
      browser: 'open in browser',
    },
  }

  // The phone's plug-ins answer some time after the page has loaded.
  setTimeout(() => {
    const { version } = plugin('device')
    const chrome = /Chrome\/(\d+)/.exec(navigator.userAgent)
    const isTooOld = (version && Number(version.split('.')[0]) < 7) || (chrome && Number(chrome[1]) < oldestChrome)
    if (isTooOld) showNotice()
  }, 5000)

  /** A missing plug-in has no members. */
  function plugin(name) {
    return (window.phonePlugins && window.phonePlugins[name]) || {}
  }

  function openSettings() {
    const settings = plugin('settings')
    if (settings.open) settings.open('main')
  }

  function openWebSite() {
    const browser = plugin('browser')
    if (browser.open) browser.open(window.NativeApp.config.deepLinks.intents.webIntent, '_system')
  }

  function hideSplashScreen() {
    const splashScreen = plugin('splashScreen')
    if (splashScreen.hide) splashScreen.hide()
  }

  function showNotice() {
    const { title, text, update, browser } = /ru$/i.test(navigator.language) ? texts.ru : texts.en

    const column = element('div', {
      width: '343px',
      maxWidth: '100%',
      display: 'flex',
      flexDirection: 'column',
      alignItems: 'center',
      textAlign: 'center',
    })
    const picture = element('img', { width: '120px', height: '120px' })
    picture.src = 'app-images/upgrade_android.svg'
    picture.alt = ''
    const parts = [
      picture,
      element('h1', { margin: '24px 0 8px', font: '500 20px/28px Roboto, sans-serif' }, title),
      element('p', { margin: '0 0 24px', font: '400 14px/20px Roboto, sans-serif', color: '#b3b9c0' }, text),
      button('button__go-to-settings-update', update, '#17864b', openSettings),
      button('button__go-to-browser-version', browser, 'transparent', openWebSite),
    ]
    parts.forEach((part) => column.appendChild(part))

    const notice = element('div', {
      position: 'fixed',
      top: '0',
      right: '0',
      bottom: '0',
      left: '0',
      zIndex: '999',
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      padding: '16px',
      boxSizing: 'border-box',
      overflow: 'auto',
      background: '#16191d',
      color: '#ffffff',
    })
    notice.appendChild(column)

    document.body.textContent = ''
    document.body.appendChild(notice)
    // The application may have failed to start and left the splash screen over everything.
    hideSplashScreen()
  }

  function button(id, label, background, onTap) {
    const made = element(
      'button',
      {
        width: '100%',
        minHeight: '48px',
        margin: '0 0 8px',
        border: '0',
        borderRadius: '8px',
        background,
        color: '#ffffff',
        font: '500 14px/20px Roboto, sans-serif',
        textTransform: 'uppercase',
      },
      label,
    )
    made.id = id
    made.type = 'button'
    made.addEventListener('click', onTap)
    return made
  }

  // Styles are set one by one: the content security policy refuses style attributes in markup.
  function element(name, style, text = '') {
    const made = document.createElement(name)
    Object.keys(style).forEach((property) => (made.style[property] = style[property]))
    made.textContent = text
    return made
  }
}
