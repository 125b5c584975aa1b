import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { getIframeWidgetPath, IframeWidget } from '@/core/app/ui-state/frame-widgets'

/** The address of the back end's page that runs a game which comes as markup. */
export function useWidgetAddress(): string {
  return getIframeWidgetPath(IframeWidget.EgsGame, useSiteConfigStore().widgetIframeUrl)
}
