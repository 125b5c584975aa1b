import { memoize, type MemoizeOptions } from './memoize'

type Method = (this: unknown, ...args: unknown[]) => unknown

/** Each object has results of its own, unless they are `shared`. */
export function Memoize(options?: MemoizeOptions) {
  return (_target: object, _name: string | symbol, method: PropertyDescriptor): void => {
    method.value = memoize(method.value as Method, options)
  }
}
