/*
 * Declares five settings pages on which customers limit deposits or bets, or exclude themselves
 * from play. All are of the kind profile, have a fixed title and lie under /profile/settings.
 */
import { RouteName } from '@/core/routing'
import { type RouteRecord, titleOf } from '../record'

/**
 * The paths have no parameters and are all different, so the order within this list decides
 * nothing. Code that navigates by RouteName survives a change of path, but links that spell out
 * the address do not. The arguments of titleOf are text keys, not the words on the screen.
 */
export const responsibleGamblingRoutes: readonly RouteRecord[] = [
  {
    kind: 'profile',
    name: RouteName.RESPONSIBLE_GAMBLING_DEPOSIT_LIMITS,
    path: '/profile/settings/responsible-gambling-deposit-limits',
    component: 'ResponsibleGamblingDepositLimitsRoutePage',
    title: titleOf('DUV2_RESTRICT_ACCOUNT_DEPOSIT'),
  },
  {
    kind: 'profile',
    name: RouteName.RESPONSIBLE_GAMBLING_BETTING_LIMITS,
    path: '/profile/settings/responsible-gambling-betting-limits',
    component: 'ResponsibleGamblingBettingLimitsRoutePage',
    title: titleOf('DUV2_LIMIT_AMOUNT_OF_BETS'),
  },
  {
    kind: 'profile',
    name: RouteName.RESPONSIBLE_GAMBLING_SELF_EXCLUSION,
    path: '/profile/settings/responsible-gambling-self-exclusion',
    component: 'ResponsibleGamblingSelfExclusionRoutePage',
    title: titleOf('DUV2_SELFEXCLUSION_FOR_SIX_MONTH'),
  },
  {
    kind: 'profile',
    name: RouteName.RESPONSIBLE_GAMBLING_COMPREHENSIVE_SELF_EXCLUSION,
    path: '/profile/settings/responsible-gambling-comprehensive-self-exclusion',
    component: 'ResponsibleGamblingComprehensiveSelfExclusionRoutePage',
    title: titleOf('DUV2_COMPLEX_SELFEXCLUSION'),
  },
  {
    kind: 'profile',
    name: RouteName.RESPONSIBLE_GAMBLING_PARTIAL_RESTRICTION,
    path: '/profile/settings/responsible-gambling-partial-restriction',
    component: 'ResponsibleGamblingPartialRestrictionRoutePage',
    title: titleOf('DUV2_PARTIAL_RESTRICTION_SMALL'),
  },
]
