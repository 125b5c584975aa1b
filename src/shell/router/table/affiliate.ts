/*
 * Lists the pages of the affiliate section as records for the route table. Each has the kind
 * `profile` or `modal`, and both get the modal frame, so every page here opens with a top bar: the
 * default one unless the record names another.
 */
import { RouteName } from '@/core/routing'
import { RouteAccess, type RouteRecord, titleOf } from '../record'

/**
 * The `profile` records carry no `access`, because `toVueRoute` makes that kind open to logged-in
 * customers only. A `modal` record has to state it: the migrated profile does, while the programme
 * page leaves it out and so opens for guests too. The path with `:operationId` needs that
 * parameter whenever a link names the route. Component and top bar names must match files in
 * `route` folders.
 */
export const affiliateRoutes: readonly RouteRecord[] = [
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_PROFILE,
    path: '/affiliate-profile',
    component: 'AffiliateProfileRoutePage',
    title: titleOf('DUV2_AFFILIATE_PROGRAM'),
  },
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_LINK_HELP,
    path: '/how-to-use-affiliate-link',
    component: 'AffiliateLinkHelpRoutePage',
    title: titleOf('DUV2_AFFILIATE_LINK_HELP_CAPTION'),
  },
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_BONUS_CODES_HELP,
    path: '/affiliate-bonus-codes/how-to-use-bonus-codes',
    component: 'AffiliateBonusCodesHelpRoutePage',
    title: titleOf('DUV2_BONUS_CODES_HELP_CAPTION'),
  },
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_BONUS_CODES,
    path: '/affiliate-bonus-codes',
    component: 'AffiliateBonusCodesRoutePage',
    title: titleOf('DUV2_BONUS_CODES_MANAGEMENT'),
  },
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_REGISTRATIONS,
    path: '/affiliate-registrations',
    component: 'AffiliateRegistrationsRouteComponent',
    title: titleOf('DUV2_AFFILIATE_REG_HISTORY'),
  },
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_HISTORY_OPERATIONS,
    path: '/affiliate-history-operations',
    component: 'AffiliateOperationsHistoryRouteComponent',
    topBar: 'AffiliateOperationsTopBarRouteComponent',
    title: titleOf('DUV2_AFFILIATE_OPERATIONS_TITLE'),
  },
  {
    kind: 'profile',
    name: RouteName.AFFILIATE_HISTORY_OPERATIONS_DETAILS,
    path: '/affiliate-history-operations/:operationId',
    component: 'OperationHistoryDetailsRoutePage',
    topBar: 'CustomerHistoryTopBarRouteComponent',
  },
  {
    kind: 'modal',
    name: RouteName.AFFILIATE_PROFILE_MIGRATED,
    path: '/affiliate-profile-migrated',
    access: RouteAccess.AUTHORIZED,
    component: 'AffiliateProfileMigratedRoutePage',
  },
  {
    kind: 'modal',
    name: RouteName.AFFILIATE_PROGRAM,
    path: '/affiliate-program',
    component: 'AffiliateProgramRoutePage',
    title: titleOf('DUV2_AFFILIATE_PROGRAM'),
  },
]
