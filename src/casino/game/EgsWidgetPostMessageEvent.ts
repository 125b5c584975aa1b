import { PostMessageEvent } from '@/core/app/ui-state/post-message'

/** Between the game page and the widget that runs a game's markup. */
export class EgsWidgetPostMessageEvent extends PostMessageEvent {
  /** Hands the markup over. */
  static readonly init = new EgsWidgetPostMessageEvent('egs-widget-init')
  /** The widget is ready, or has been reloaded. */
  static readonly stateChanged = new EgsWidgetPostMessageEvent('egs-widget-state-changed')
}
