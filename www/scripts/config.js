// The settings of this build: a packager changes this file and nothing else.
// A link whose address is empty does nothing; a provider without a key or an address is neither loaded nor told anything.
// The notice for outdated phones needs these settings as well, so they are written in the language of 2015.
'use strict'

{
  // A package names its back end here, as in 'https://zarn.example'. The page's own origin serves
  // wherever the back end delivers the page, as it does on a developer's machine.
  const origin = location.origin

  window.NativeApp = {
    config: {
      env: 'prod',
      appId: 'com.rorado.dovaze5',
      appBuildId: 'rorado',
      appName: 'Zarn',
      appProduct: 'ZARN_RU',
      appSkin: 'default',
      appStore: 'rustore',
      artifact: 'zarn-phone-client-6.69.3-0000-0000-0000000000-0',
      wm: '71162788',

      appOrigin: origin,
      appDefaultOrigin: origin,
      api1PublicUrl: '/api-1',
      api2PublicUrl: '/api-2',
      api3PublicUrl: '/api-3',

      apkName: 'rorado',
      apkForceUpdateUrl: 'https://download.zarn.example/rorado.apk',
      apkUpdate: { isEnabled: false },
      liveUpdate: {
        isEnabled: false,
        appId: '',
        channel: 'prod',
        updateMethod: 'background',
        maxVersions: 2,
        minBackgroundDuration: 30,
      },

      deepLinks: {
        exclude: ['/blog'],
        intents: {
          authIntent: 'otpauth://totp',
          webIntent: 'https://zarn.example',
          pushIntent: 'vezadir://rorado',
        },
        allowedSchemes: 'bank,mirpay,samsungpay,googlepay',
      },
      backup: {
        isEnabled: false,
        domainBackupSchemes: 'd,a,g,m,c,p',
        storage: 'https://backup-1.zarn.example,https://backup-2.zarn.example',
        listKinds: [],
      },

      companyEmail: 'support@zarn.example',
      paymentCentreSiteUrl: 'https://payment-centre.zarn.example',
      paymentCentreWalletAuthUrl: 'https://payment-centre.zarn.example/login',
      paymentCentreSignUpUrl: 'https://payment-centre.zarn.example/signup',
      innRegulatorInfoLink: 'https://tax-service.zarn.example/inn',
      regulatorSelfExclusionFormUrl: 'https://regulator.zarn.example/self-exclusion.pdf',
      authenticatorStoreUrl: 'https://store.zarn.example/authenticator',
      captchaProviderUrl: 'https://captcha.zarn.example',
      webFontUrl: '',

      // Accounts at providers.
      appsFlyer: { developerKey: '' },
      liveChatAccessToken: '',
      // Empty for the CRM's hosted realtime service. A back end on this machine has a channel of its own.
      crmChannelOrigin: /^https?:\/\/(localhost|127\.0\.0\.1):/.test(origin) ? origin : '',
      analytics: { counterScriptUrl: '', tagManagerScriptUrl: '' },
      // Pages of payment providers that mean an outcome: { addressPrefix: 'https://…', outcome: 'success' | 'process' }
      paymentOutcomePages: [],

      get apkVersion() {
        const { appVersion } = window.phonePlugins || {}
        return (appVersion && appVersion.version) || '0'
      },
      appLocale: () => 'en_US',
      activeDomain: () => readDomains('common', (store) => store.get('activeDomain')),
      allDomains: () => readDomains('domains', (store) => store.getAll()).then((domains) => domains || []),
    },
  }

  /** Gives nothing without a database. It never makes one: only the application knows its stores. */
  function readDomains(storeName, read) {
    return new Promise((resolve) => {
      const opening = indexedDB.open('lc', 2)
      opening.onupgradeneeded = () => opening.transaction.abort()
      opening.onerror = () => resolve(undefined)
      opening.onsuccess = () => {
        const database = opening.result
        if (!database.objectStoreNames.contains(storeName)) {
          database.close()
          resolve(undefined)
          return
        }
        const reading = read(database.transaction(storeName).objectStore(storeName))
        reading.onsuccess = () => resolve(reading.result)
        reading.onerror = () => resolve(undefined)
        reading.transaction.oncomplete = () => database.close()
      }
    })
  }
}
