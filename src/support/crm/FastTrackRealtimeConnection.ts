import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { onScopeDispose } from 'vue'
import type { CrmConfiguration } from './crmClient'
import { crmEvents } from './crmMessage'
import type { OpenChannel } from './OpenChannel'

/** The library is heavy and many customers have no CRM inbox, so it comes with the first connection. */
const loadRealtimeChannel = async (): Promise<OpenChannel> => (await import('./pusherChannel')).openChannel

export interface ConnectOptions extends CrmConfiguration {
  brandId: string
  brandName: string
  /** The customer's CRM token. */
  sessionId: string
  userId: number
  onNewPusherMessage: (payload: unknown) => void
  /** What came while the channel was closed is not announced again. */
  onReopened: () => void
}

/** The customer's private channel at the CRM. It rests while the application is hidden, and ends with its scope. */
export class FastTrackRealtimeConnection {
  private options: ConnectOptions | undefined
  private close: (() => void) | undefined
  private isSilentDisconnect = false
  /** Grows with every disconnection: a connection that was still waiting for the library is not made after it. */
  private period = 0

  constructor(private readonly loadChannel = loadRealtimeChannel) {
    const bus = useEventsBus()
    const end = () => this.disconnect()
    const follow = ({ isVisible }: { isVisible: boolean }) => void this.followVisibility(isVisible)
    window.addEventListener('beforeunload', end)
    bus.on(AppBusEvent.WINDOW_VISIBILITY_CHANGED, follow)
    onScopeDispose(() => {
      end()
      window.removeEventListener('beforeunload', end)
      bus.off(AppBusEvent.WINDOW_VISIBILITY_CHANGED, follow)
    })
  }

  /** Never fails: without the channel the inbox still has its list. */
  async connect(options: ConnectOptions): Promise<void> {
    this.disconnect()
    this.options = options
    const { period } = this
    const { fusionUrl, brandName, sessionId } = options
    try {
      const open = await this.loadChannel()
      if (period !== this.period) return
      this.close = open({
        key: options.pusherKey,
        region: options.pusherRegion,
        authorisationAddress: `${fusionUrl}/external/pusher/${brandName}?authToken=${encodeURIComponent(sessionId)}`,
        channelName: `private-zevori-${options.brandId}-${options.userId}`,
        events: crmEvents,
        onEvent: options.onNewPusherMessage,
      })
    } catch (error) {
      logger.warn('[FastTrack] The realtime channel has not opened', error)
    }
  }

  /** After a silent one the channel opens again when the application is shown. */
  disconnect(silent = false): void {
    this.period += 1
    this.isSilentDisconnect = silent
    if (!silent) this.options = undefined
    this.close?.()
    this.close = undefined
  }

  private async followVisibility(isVisible: boolean): Promise<void> {
    const { options } = this
    if (!options) return
    if (!isVisible) this.disconnect(true)
    else if (this.isSilentDisconnect) {
      await this.connect(options)
      options.onReopened()
    }
  }
}
