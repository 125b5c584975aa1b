export { getIframeWidgetPath, getIframeWindow, IframeHeightMode, IframeWidget, IframeWidgetParam } from './frameWidgets'
