/*
 * Talks to the match tracker's frame by post messages and tells whether it is loading, loaded or
 * failed. `connect` opens a bus for one frame; when that frame reports itself mounted, it is sent
 * its set-up, and its later messages move the state. One bus is held at a time, and it is disposed
 * of on reconnecting and with the owning scope.
 */
import { PostMessageBus } from '@/core/app/ui-state/post-message'
import type { LiveWidget } from '@/sportline/data'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { chooseTrackerEntry } from './frameAddresses'
import type { TrackerConfig } from './widgetConfigs'

/**
 * `Init` is sent to the frame; the other four are received from it.
 */
export enum LiveMatchTrackerFrameEvent {
  Mounted = 'sir-widget-mounted',
  Init = 'sir-widget-init',
  Loaded = 'sir-widget-loaded',
  LoadError = 'sir-widget-load-error',
  LoadTimeout = 'sir-widget-load-timeout',
}

/** Throws when the entry's `config` is no JSON: the bus then warns, and the frame gets no set-up. */
function getSetUp(config: TrackerConfig, widget: LiveWidget) {
  // No entry, or one with an empty `config`, gives an empty object instead of a parsing error.
  return {
    id: widget.id,
    config: JSON.parse(chooseTrackerEntry(config, widget)?.config || '{}') as unknown,
    cssStyles: config?.cssStyles?.find(({ sport }) => sport === widget.sportFamily)?.style ?? '',
  }
}

/** The handshake with the match tracker's frame. Only messages from that frame's window and origin count. */
export function useTrackerFrame(getConfig: () => TrackerConfig, getWidget: () => LiveWidget) {
  const widgetLoaded = shallowRef(false)
  const showFailureMessage = shallowRef(false)
  let bus: PostMessageBus | undefined

  // Sets both flags together, so they can never be true at once; while loading, both are false.
  function show(state: 'loading' | 'loaded' | 'failed'): void {
    widgetLoaded.value = state === 'loaded'
    showFailureMessage.value = state === 'failed'
  }

  function fail(reason: string): void {
    console.error(`Live match tracker widget load ${reason}`)
    show('failed')
  }

  // Call it again for a new frame: the old bus goes first, so late messages from the former frame
  // cannot change the new state. Without a window the state stays at loading.
  function connect(frame: HTMLIFrameElement | null | undefined): void {
    bus?.dispose()
    show('loading')
    if (!frame?.contentWindow) return
    // The `src` property is resolved to an absolute URL even if the attribute is relative, so
    // `URL` needs no base.
    const { protocol, host } = new URL(frame.src)
    bus = new PostMessageBus({
      initiator: 'SportradarLiveMatchTrackerFramedWidget',
      target: frame.contentWindow,
      targetOrigin: `${protocol}//${host}`,
    })
    const { Mounted, Init, Loaded, LoadError, LoadTimeout } = LiveMatchTrackerFrameEvent
    // Configuration and widget are read when the frame asks, not on connecting, so it gets their
    // current values.
    bus.on(Mounted, () => bus?.emit(Init, getSetUp(getConfig(), getWidget())))
    bus.on(Loaded, () => show('loaded'))
    bus.on(LoadError, () => fail('error'))
    bus.on(LoadTimeout, () => fail('timeout'))
  }

  onScopeDispose(() => bus?.dispose())

  return {
    widgetLoaded: shallowReadonly(widgetLoaded),
    showFailureMessage: shallowReadonly(showFailureMessage),
    connect,
  }
}
