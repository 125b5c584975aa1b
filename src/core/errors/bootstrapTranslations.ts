/**
 * Texts that must be readable before the server's translations have arrived, or when the server cannot be reached.
 * They are Russian whatever the customer's language; the server's translations replace them.
 */
const DEFAULT: Readonly<Record<string, string>> = Object.freeze({
  DUV2_ERROR: 'Ошибка',
  CONNECTION_ERROR: 'Ошибка соединения. Пожалуйста, проверьте соединение с интернетом и повторите попытку.',
  DUV2_TECHNICAL_ERROR: 'Произошла техническая ошибка. Обновите страницу или повторите попытку позже.',
  JSP_PCL_FBOT_CLOSE: 'Закрыть',
  JS_CAPTION_ATTENTION: 'Внимание',
  DUV2_DO_LOGIN: 'Войти',
  JSPNAV_USTAT_REGISTER: 'Регистрация',
  DUV2_ERROR_503_TITLE_V2: 'Сайт БК Зарн временно недоступен',
  DUV2_ERROR_503_TEXT1_V2: 'Проводятся технические работы по обновлению сайта.',
  DUV2_ERROR_503_TEXT2_V2: 'Совсем скоро мы снова будем с вами.',
  DUV2_ERROR_503_TEXT3_V2: 'Приносим извинения за неудобства.',
  DUV2_ERROR_503_BTN_UPDATE_V2: 'Обновить',
  DUV2_HELP_EMAIL: 'support@zarn.example',
  DUV2_ERROR_BTN_GO_HOME: 'На главную',
  DUV2_ERROR_BTN_SUPPORT: 'Служба поддержки',
  DUV2_ERROR_TEXT_SUPPORT: 'Возникли трудности?<br> Мы всегда рады помочь',
  DUV2_ERROR_404_TITLE: 'Страница не найдена',
  DUV2_ERROR_404_MSG: 'Возможно, ее не существует или она была удалена.',
  DUV2_ERROR_403_TITLE: 'Доступ запрещен',
  DUV2_ERROR_403_MSG: 'Доступ к этой странице ограничен. Пожалуйста, вернитесь на Главную.',
  DUV2_CONNECTION_ERROR_CAPTION: 'Ошибка соединения',
  DUV2_CONNECTION_ERROR_DESCRIPTION:
    'Произошла ошибка при подключении к серверу. Проверьте ваше интернет-соединение и повторите попытку.',
  DUV2_CONNECTION_ERROR_BTN_RETRY: 'Повторить',
  DUV2_MOBILE_LOADING_APK_TITLE: 'Идет обновление',
  DUV2_MOBILE_LOADING_APK_MESSAGE: 'Пожалуйста, дождитесь полной загрузки обновлений.',
  DUV2_MOBILE_UPDATE_APK_TITLE: 'Обновить приложение?',
  DUV2_MOBILE_UPDATE_APK_MESSAGE: 'В нашем приложении появились обновления. Установите их, чтобы продолжить игру.',
  DUV2_MOBILE_UPDATE_APK_BTN_UPDATE: 'Обновить',
  DUV2_MOBILE_UPDATE_APK_BTN_POSTPONE: 'Не сейчас',
  DUV2_IP_BLOCKED_ERROR: 'Сервис недоступен в вашей стране.',
  DUV2_PAYMENT_OUTCOME_UNKNOWN: 'Мы не знаем, прошла ли эта операция. Проверьте историю, прежде чем повторять её.',
  DUV2_PAYMENT_ALREADY_SENT:
    'Эта операция уже отправлена, второй раз мы её не отправили. Результат — в истории. Если нужна ещё одна такая же, начните заново.',
  ...import.meta.env.VITE_BUILT_IN_TEXTS,
})

/**
 * Serves two lookups in convertToBaseError.ts: the finder used until provideErrorTranslations is
 * called, and the last resort when neither the wanted text nor the technical error text is
 * readable. The last resort asks this table directly, so it works even if the provided finder
 * knows nothing.
 */
export function getBootstrapTranslations(): Readonly<Record<string, string>> {
  // The same frozen object goes to each caller, so none can change a text for the others. The
  // entries of VITE_BUILT_IN_TEXTS are spread in last, so one with an equal key replaces the
  // Russian text.
  return DEFAULT
}

/**
 * Expects the key without its prefix: the message "BTR_DUV2_ERROR" must first pass
 * normalizeBtrKey, which leaves "DUV2_ERROR", a key of the table.
 */
export function hasBootstrapTranslation(key: string): boolean {
  // The in operator would also find what objects inherit, so "toString" would count as a key.
  return Object.hasOwn(DEFAULT, key)
}
