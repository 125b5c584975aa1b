import type { Text } from './demo.ts'

/** An expected no: the client gets the code, the text for the customer, and what else it needs to go on. */
export class Refusal extends Error {
  override readonly name = 'Refusal'

  constructor(
    readonly code: string,
    readonly text: string | Text,
    readonly more: Readonly<Record<string, unknown>> = {},
  ) {
    super(code)
  }
}

/** What a route answers when it is not JSON. */
export class Content {
  constructor(
    readonly type: string,
    readonly body: string | Buffer,
    readonly status = 200,
    /** A picture that no browser may keep. */
    readonly isPrivate = false,
  ) {}
}
