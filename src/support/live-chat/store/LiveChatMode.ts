/** What the chat window shows. */
export enum LiveChatMode {
  /** A new chat can begin: the first message becomes its question. */
  opened = 'opened',
  /** A chat is going on, or has just ended while the window stayed on it. */
  started = 'started',
  /** The previous chat, with the choice of starting a new one. */
  preopened = 'preopened',
  /** No chat can be taken now; a callback or an e-mail is offered instead. */
  busy = 'busy',
}
