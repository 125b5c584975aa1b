/** The server's refusals of a user response. */
export enum FeedbackErrorCode {
  /** The e-mail address belongs to another customer. */
  EMAIL_ALREADY_EXISTS = 'EMAIL_ALREADY_EXISTS',
}
