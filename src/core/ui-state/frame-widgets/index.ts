export { getIframeWidgetPath, IframeHeightMode, IframeWidget, IframeWidgetParam } from './frameWidgets'
