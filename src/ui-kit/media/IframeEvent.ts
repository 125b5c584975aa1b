import { PostMessageEvent } from '@/core/app/ui-state/post-message'

/** What framed pages tell the application. */
export class IframeEvent extends PostMessageEvent {
  static readonly applicationReady = new IframeEvent('iframe-application-ready')
  static readonly documentResize = new IframeEvent('iframe-document-resize')
}
