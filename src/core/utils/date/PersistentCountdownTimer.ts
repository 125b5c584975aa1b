import { Timer } from '@/core/async'
import { localStorageManager } from '@/core/storage'

const SECOND = 1000

/**
 * A countdown in whole seconds, such as the wait for another SMS code. Its end is kept in local storage as a moment of
 * the clock, so the time goes on while it is paused or the application is closed; the owner reads what is left and runs
 * it again.
 */
export class PersistentCountdownTimer {
  private currentTickTime = 0
  private timeOutId = 0
  /** Counts the runs and their ends. A tick of an earlier run, still waiting for its report, must not go on. */
  private generation = 0

  constructor(
    private readonly syncStore: (seconds: number) => unknown,
    private readonly localStorageTsupisTimeOutKey: string,
  ) {}

  /** Never makes a running countdown longer. */
  async run(seconds: number): Promise<void> {
    if (this.currentTickTime > 0 && seconds > this.currentTickTime) return
    const stopped = this.stop()
    const generation = this.generation
    await stopped
    if (generation !== this.generation) return
    await this.nextTick(seconds)
    if (generation === this.generation) this.saveCurrentTimeToLocalStorage()
  }

  async stop(): Promise<void> {
    this.generation++
    Timer.clearTimeout(this.timeOutId)
    if (this.currentTickTime > 0) await this.syncCurrentTickTimeout(0)
  }

  async pause(): Promise<void> {
    if (this.currentTickTime === 0) return
    this.saveCurrentTimeToLocalStorage()
    await this.stop()
  }

  clear(): void {
    void this.stop()
    localStorageManager.removeItem(this.localStorageTsupisTimeOutKey)
  }

  /** The whole seconds until the stored end; 0 when it has passed or there is none. */
  getCurrentTimeFromLocalStorage(): number {
    const end = Number(localStorageManager.getItem(this.localStorageTsupisTimeOutKey))
    return end ? Math.floor(Math.max(end - Date.now(), 0) / SECOND) : 0
  }

  private saveCurrentTimeToLocalStorage(): void {
    if (this.currentTickTime > 0) {
      const end = Date.now() + this.currentTickTime * SECOND
      localStorageManager.setItem(this.localStorageTsupisTimeOutKey, String(end))
    } else {
      localStorageManager.removeItem(this.localStorageTsupisTimeOutKey)
    }
  }

  private async syncCurrentTickTimeout(seconds: number): Promise<void> {
    this.currentTickTime = seconds
    await this.syncStore(seconds)
  }

  private async nextTick(seconds: number): Promise<void> {
    const generation = this.generation
    const left = Math.max(seconds, 0)
    try {
      await this.syncCurrentTickTimeout(left)
    } catch (error) {
      // The countdown ends here; left standing, its seconds would keep the owner from starting a longer one.
      if (generation === this.generation) this.currentTickTime = 0
      throw error
    }
    if (left === 0 || generation !== this.generation) return
    this.timeOutId = Timer.setTimeout(() => void this.nextTick(left - 1), SECOND)
  }
}
