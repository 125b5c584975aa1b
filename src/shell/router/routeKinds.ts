/*
 * Turns the application's route records into the records that vue-router takes. The record's kind
 * picks a frame function, which decides the named views, the meta flags and the props of the parts
 * around the page. `toVueRoute` then adds what all kinds share: name, path, access, and the names
 * of the prefetch step and SEO controller, which the guards read from the meta.
 */
import type { RouteSeoConfig } from '@/core/app/stores/router'
import type { RouteMeta, RouteRecordRaw } from 'vue-router'
import { RouteAccess, type RouteKind, type RouteRecord } from './record'
import { loadRouteFile } from './viewRegistry'

type View = () => Promise<unknown>
type Views = Record<string, View>

/**
 * Drops falsy values, so a flag set to false leaves no key at all, just like one that is absent.
 */
const given = (values: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => Boolean(value)))

/**
 * Returns a loader and loads nothing yet; vue-router calls it when a navigation needs the view.
 */
const page =
  (name: string): View =>
  () =>
    loadRouteFile(name)

/** A part around the page, which a route need not have. */
const part = (name: string | undefined): View | undefined => (name ? page(name) : undefined)

/**
 * A view that a record leaves out gets no key, so vue-router is never handed an undefined
 * component.
 */
const withoutGaps = (views: Record<string, View | undefined>) =>
  Object.fromEntries(Object.entries(views).filter(([, view]) => view)) as Views

interface Frame {
  views: Views
  meta: RouteMeta
  props?: Record<string, unknown>
}

function defaultFrame(record: RouteRecord): Frame {
  // Both checks throw while the record is being converted, so a wrong record shows itself before
  // anybody opens its page.
  if (record.leftSideBar) {
    throw new Error(`Navigation allowed only for DESKTOP layout. Config=${JSON.stringify(record)}`)
  }
  if (record.title) throw new Error(`Title allowed only for DESKTOP layout. Config=${JSON.stringify(record)}`)
  return {
    views: withoutGaps({
      default: page(record.component ?? ''),
      fixedBar: part(record.fixedBar),
      navigation: part(record.navigation),
      contentLoader: part(record.contentLoader),
      topAuthorizedSlot: part(record.topAuthorizedSlot),
    }),
    meta: given({ isFooterHidden: record.isFooterHidden, hasFixedBar: record.fixedBar !== undefined }),
  }
}

/**
 * `hasTopBar` is what marks a route as modal for the history bookkeeping. The record's
 * `topBarProps` are spread last and win over its `title`.
 */
function modalFrame(record: RouteRecord): Frame {
  return {
    views: withoutGaps({
      default: page(record.component ?? ''),
      topBar: page(record.topBar ?? 'DefaultTopBarRouteComponent'),
      navigation: part(record.navigation),
    }),
    meta: {
      hasTopBar: true,
      ...given({ isTabBarVisible: record.isTabBarVisible, isFooterVisible: record.isFooterVisible }),
    },
    props: { topBar: { ...given({ title: record.title }), ...record.topBarProps } },
  }
}

/**
 * The type demands an entry for each `RouteKind`, so a new kind does not compile until it has a
 * frame.
 */
const frames: Record<RouteKind, (record: RouteRecord) => Frame> = {
  default: defaultFrame,
  modal: modalFrame,
  profile: modalFrame,
  anonymousProfile: modalFrame,
  blank: (record) => ({ views: { default: page(record.component ?? '') }, meta: { isBlank: true } }),
  landing: (record) => ({ views: { default: page(record.component ?? '') }, meta: { isLanding: true } }),
  // The route's work is its prefetch step; when that lets the page open, the page moves on by itself.
  prefetch: () => ({ views: { default: page('RedirectSeoRouteComponent') }, meta: {} }),
}

/** The route as vue-router takes it. */
export function toVueRoute(record: RouteRecord, seoConfig?: RouteSeoConfig): RouteRecordRaw {
  // In the meta below later members win: `access`, `prefetch` and `seoController` replace equal
  // keys of the record's own meta even when undefined, and the frame's flags come last. A
  // `profile` route is for logged-in customers whatever its record says, while `anonymousProfile`
  // takes the record's access.
  const { views, meta, props } = frames[record.kind](record)
  return {
    name: record.name,
    path: seoConfig?.path || record.path,
    components: views,
    props: { default: record.props ?? {}, ...props },
    meta: {
      ...record.meta,
      access: record.kind === 'profile' ? RouteAccess.AUTHORIZED : record.access,
      prefetch: record.prefetch,
      seoController: record.seoController,
      ...meta,
    },
  }
}
