/** The last resort, for when not even the code of the error page can be had. */
export function showPlainNotice(): void {
  const text = document.createElement('p')
  text.textContent = 'Не удалось запустить приложение. Проверьте соединение с интернетом и повторите попытку.'

  const button = document.createElement('button')
  button.type = 'button'
  button.textContent = 'Повторить'
  button.addEventListener('click', () => window.location.reload())
  Object.assign(button.style, { minHeight: '44px', padding: '0 24px' })

  const notice = document.createElement('div')
  // The splash screen goes when it sees this name.
  notice.className = 'native-app-loaded'
  Object.assign(notice.style, { margin: 'auto', padding: '40vh 16px 16px', textAlign: 'center' })
  notice.append(text, button)

  document.querySelector('#app')?.replaceChildren(notice)
  document.documentElement.classList.add('app__content-ready')
}
