import type { RouterHistory } from 'vue-router'

/**
 * The step in the history that the navigation under way answers. The router takes a refused step back by itself, which
 * is none that anybody should answer: the browser's own event tells of it all the same.
 */
export interface HistorySteps {
  /** Takes steps in the application's own name. */
  go(delta: number): void
  isUnderWay(): boolean
  isStepBack(): boolean
  /** What lies over the page answers to these and to no others. */
  isCustomersStepBack(): boolean
  end(): void
}

export function watchHistorySteps(history: RouterHistory): HistorySteps {
  let isOwnStepAhead = false
  let step: { delta: number; isOwn: boolean } | undefined

  // The router begins to listen later, and so hears of a step after this.
  history.listen((_to, _from, { delta }) => {
    step = { delta, isOwn: isOwnStepAhead }
    isOwnStepAhead = false
  })

  return {
    go(delta) {
      isOwnStepAhead = true
      history.go(delta)
    },
    isUnderWay: () => step !== undefined,
    isStepBack: () => step !== undefined && step.delta < 0,
    isCustomersStepBack: () => step !== undefined && !step.isOwn && step.delta < 0,
    end: () => void (step = undefined),
  }
}
