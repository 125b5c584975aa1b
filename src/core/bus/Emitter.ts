export type Handler<Payload = never> = (payload: Payload) => void

interface Registration {
  handler: Handler
  once: boolean
  spent?: boolean
}

/** Calls the handlers of a key in the order in which they were registered. */
export class Emitter {
  // A list is replaced, never changed: an emission goes on with the list that it began with, without copying it.
  private readonly registrations = new Map<string, readonly Registration[]>()

  on(key: string, handler: Handler): void {
    this.add(key, { handler, once: false })
  }

  once(key: string, handler: Handler): void {
    this.add(key, { handler, once: true })
  }

  /** Without a handler: all handlers of the key. */
  off(key: string, handler?: Handler): void {
    this.keep(key, (registration) => handler !== undefined && registration.handler !== handler)
  }

  /** A handler that fails ends the emission, and the caller gets the failure. */
  emit(key: string, payload: unknown): void {
    for (const registration of this.registrations.get(key) ?? []) {
      if (registration.once) {
        // An emission inside an emission may have used it up.
        if (registration.spent) continue
        registration.spent = true
        this.keep(key, (other) => other !== registration)
      }
      registration.handler(payload as never)
    }
  }

  private add(key: string, registration: Registration): void {
    this.registrations.set(key, [...(this.registrations.get(key) ?? []), registration])
  }

  private keep(key: string, stays: (registration: Registration) => boolean): void {
    const kept = (this.registrations.get(key) ?? []).filter(stays)
    if (kept.length > 0) this.registrations.set(key, kept)
    else this.registrations.delete(key)
  }
}
