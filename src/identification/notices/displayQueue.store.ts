import { Deferred } from '@/core/async'
import { useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'

export enum DisplayPriority {
  Normal = 0,
  Critical = 1,
}

interface DisplayRequest {
  uniqueId: string
  priority: DisplayPriority
  permission: Deferred
  isGranted: boolean
}

/** Notices share one place on the screen, so they ask for it and get it one at a time. */
export const useDisplayQueueStore = defineStore('notifications-display-queue', () => {
  let queue: DisplayRequest[] = []
  useSessionEnd(() => (queue = []))

  function grantNext(): void {
    const [next] = queue
    if (!next) return
    next.isGranted = true
    next.permission.resolve()
  }

  /** Resolves when the notice may show. One that asks again keeps its turn, or the place that it has. */
  function request(uniqueId: string, priority: DisplayPriority): Promise<void> {
    const known = queue.find((queued) => queued.uniqueId === uniqueId)
    if (known) return known.permission.promise
    const permission = new Deferred()
    queue = [...queue, { uniqueId, priority, permission, isGranted: false }].sort((a, b) => b.priority - a.priority)
    if (queue.length === 1) grantNext()
    return permission.promise
  }

  function release(): void {
    queue = queue.filter(({ isGranted }) => !isGranted)
    grantNext()
  }

  return { request, release }
})
