import { toServerAddress } from '@/api/client'

/** The pages of the back end that are shown in frames, by the last part of their URL. */
export enum IframeWidget {
  Captcha = 'captcha',
  SportradarLiveMatchTracker = 'sportradarLiveMatchTracker',
  SportradarLiveMatchTrackerLegacy = 'liveWidget',
  SportradarStatistics = 'sportradarStatistics',
  SportradarLiveScore = 'sportradarLiveScore',
  /** Names the frame only: the URL is that of the stream itself. */
  LiveStream = 'liveStream',
  LSports = 'lsports',
  LSportsLegacy = 'lsportsWidget',
  Betgenius = 'betgenius',
  BetgeniusLegacy = 'geniusSportsPitchWidget',
  VirtualSport = 'virtualSport',
  EgsGame = 'egsGame',
  BetGames = 'betgames',
}

/** Query parameters that the outside widgets get. */
export enum IframeWidgetParam {
  MATCH_ID = 'matchId',
  TYPE = 'type',
  LANGUAGE = 'lang',
  /** The URL of the outside widget, percent-encoded. */
  ENCODED_URL = 'url',
  THEME = 'theme',
  NAME = 'name',
}

/** Switches of a frame; one that is on stands in its query with the value "1". */
export enum IframeHeightMode {
  /** The page reports the height of its content and the frame grows with it. */
  AutoHeight = 'auto-height',
  /** The frame takes the full height of its container. */
  FullHeight = 'full-height',
}

/** Without a base the page lies on the application's server. */
export function getIframeWidgetPath(widget: IframeWidget, base?: string | null): string {
  return toServerAddress(`${base || '/iframe-widgets'}/${widget}`)
}

/** The window of the first frame of that name, once the frame stands in the page. */
export function getIframeWindow(name: string): Window | null {
  const frames = [...document.querySelectorAll('iframe')]
  return frames.find((frame) => frame.getAttribute('name') === name)?.contentWindow ?? null
}
