import { requestIdleCallbackSafe } from '@/core/async'

/** Runs tasks in their order while the web view has nothing else to do, and after a second at the latest. */
export class IdleTaskQueue {
  private static instance: IdleTaskQueue | undefined

  readonly options = { timeout: 1000 }
  currentTaskNumber = 0
  totalTasksToComplete = 0
  totalTasksHaveBeenCompleted = 0
  private readonly taskList: (() => void)[] = []
  private taskHandle = 0

  static getInstance(): IdleTaskQueue {
    return (IdleTaskQueue.instance ??= new IdleTaskQueue())
  }

  enqueueTask<Payload>(handler: (payload: Payload) => void, payload: Payload): void {
    this.taskList.push(() => handler(payload))
    this.totalTasksToComplete += 1
    if (this.taskHandle === 0) this.taskHandle = this.schedule()
  }

  runTaskQueue(deadline: IdleDeadline): void {
    while ((deadline.timeRemaining() > 0 || deadline.didTimeout) && this.taskList.length > 0) {
      this.currentTaskNumber += 1
      this.taskList.shift()?.()
      this.totalTasksHaveBeenCompleted += 1
      this.totalTasksToComplete -= 1
    }
    this.taskHandle = this.taskList.length > 0 ? this.schedule() : 0
  }

  private schedule(): number {
    return requestIdleCallbackSafe((deadline) => this.runTaskQueue(deadline), this.options)
  }
}
