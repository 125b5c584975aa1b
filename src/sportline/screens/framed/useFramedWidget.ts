import { getIframeWindow, type IframeWidget } from '@/core/app/ui-state/frame-widgets'
import { PostMessageBus, type PostMessageBusOptions } from '@/core/app/ui-state/post-message'
import { Timer } from '@/core/async'
import { isNumber, isObject } from '@/core/guards'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'

/** Keeps a scroll bar out of the frame. */
const spareHeight = 10
const greatestHeight = 20_000
/** A widget that never says that it has loaded is uncovered this long after its frame has. */
const longestCover = 15_000

/** Hears the frame of a name as long as it shows the expected origin. The frame may come later, and be made anew. */
class NamedFrameBus extends PostMessageBus {
  constructor(
    private readonly frameName: IframeWidget,
    options: PostMessageBusOptions,
  ) {
    super(options)
  }

  override checkEvent(event: MessageEvent<unknown>): boolean {
    return event.source !== null && event.source === getIframeWindow(this.frameName) && super.checkEvent(event)
  }
}

/** Listens to the page that hosts an outside widget, from before its frame exists. */
export function useFramedWidget({
  frameName,
  initiator,
  src,
  resize,
}: {
  frameName: IframeWidget
  initiator: string
  src: string
  resize: (height: number) => void
}) {
  const internalWidgetLoaded = shallowRef(false)
  let coverTimer = 0

  const address = new URL(src, document.baseURI).href
  const bus = new NamedFrameBus(frameName, {
    initiator,
    // Nothing is ever sent.
    target: window,
    targetOrigin: address,
    allowMessagesFromDomain: address,
  })

  function uncover(): void {
    internalWidgetLoaded.value = true
  }

  function onFrameLoad(): void {
    coverTimer ||= Timer.setTimeout(uncover, longestCover)
  }

  bus.on('on-load', uncover)
  bus.on('height-changed', (payload) => {
    const height = isObject(payload) ? payload['height'] : undefined
    if (isNumber(height) && height >= 0 && height <= greatestHeight) resize(height + spareHeight)
  })
  onScopeDispose(() => {
    bus.dispose()
    Timer.clearTimeout(coverTimer)
  })

  return { internalWidgetLoaded: shallowReadonly(internalWidgetLoaded), onFrameLoad }
}
