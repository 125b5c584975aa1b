import { promiseTimeout } from '@/core/async'

/**
 * For questions that the phone answers by itself, without the customer. Some plug-ins never answer, and a page, even
 * the first one, may wait for them.
 */
export function inTime<Answer>(answer: Answer | PromiseLike<Answer>, timeout = 5_000): Promise<Answer> {
  return promiseTimeout({ promise: Promise.resolve(answer), timeout, error: 'The phone does not answer.' })
}
