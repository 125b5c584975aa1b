/** A name that travels between windows. Features declare theirs as members of classes derived from this one. */
export class PostMessageEvent {
  constructor(readonly key: string) {}

  toString(): string {
    return this.key
  }
}

/** Between the login page and the window in which single sign-on looks for its cookie. */
export class CookieCheckPostMessageEvent extends PostMessageEvent {
  static readonly checkCookie = new CookieCheckPostMessageEvent('checkCookie')
  static readonly reloadPage = new CookieCheckPostMessageEvent('reloadPage')
  static readonly cookieIsOk = new CookieCheckPostMessageEvent('cookieIsOk')
}
