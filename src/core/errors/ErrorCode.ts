/** A code of one area; areas derive their own class. Equal strings are equal codes; the class tells the area. */
export class ErrorCode {
  constructor(readonly code: string) {}

  is(codeClass: abstract new (...args: never[]) => ErrorCode): boolean {
    return this instanceof codeClass
  }

  equals(text: string): boolean {
    return this.code === text
  }

  toString(): string {
    return this.code
  }
}

export class AppErrorCode extends ErrorCode {
  static readonly APP_UNEXPECTED_ERROR = new AppErrorCode('UNEXPECTED_ERROR')
}
