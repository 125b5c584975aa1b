import { noop } from '@/core/async'

/** Runs never overlap. Of the calls that come during one, only the last is carried out afterwards; all wait for it. */
export function oneAtATime<Wish>(run: (wish: Wish) => Promise<void>): (wish: Wish) => Promise<void> {
  let running: Promise<void> | undefined
  let waiting: { wish: Wish; done: Promise<void> } | undefined

  function start(wish: Wish): Promise<void> {
    waiting = undefined
    running = run(wish).finally(() => (running = undefined))
    return running
  }

  return (wish) => {
    if (waiting) waiting.wish = wish
    else if (running) waiting = { wish, done: running.catch(noop).then(() => start(waiting?.wish ?? wish)) }
    return waiting?.done ?? start(wish)
  }
}
