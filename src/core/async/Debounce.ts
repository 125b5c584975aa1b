// A file of its own: it imports a part of lodash, which the first screen does not need.
import debounce from 'lodash-es/debounce'

export interface DebounceOptions {
  /** Milliseconds without a call after which the method runs. */
  wait: number
  leading?: boolean
  trailing?: boolean
  /** The longest that a call may wait while others keep coming. */
  maxWait?: number
}

type Method = (this: unknown, ...args: unknown[]) => unknown

/** All objects of the class share one pending call; the last call's object and arguments win. */
export function Debounce({ wait, ...settings }: DebounceOptions) {
  return (_target: object, _name: string | symbol, method: PropertyDescriptor): void => {
    method.value = debounce(method.value as Method, wait, settings)
  }
}
