/*
 * Declares the identification modal, two addresses to which an ESIA redirect leads, the privacy
 * policy and a status page in the profile. The modals ask for an authorized customer through
 * access, while the status page states none and leaves that to its kind.
 */
import { RouteName } from '@/core/routing'
import { RouteAccess, type RouteRecord, titleOf } from '../record'

/**
 * In the first three records topBarProps.page repeats the record's own name, because one top bar
 * controller serves them all; change both together. The two ESIA addresses also share a component,
 * and both hide the previous step.
 */
export const identificationRoutes: readonly RouteRecord[] = [
  {
    kind: 'modal',
    name: RouteName.IDENTIFICATION,
    path: '/customer-identification',
    access: RouteAccess.AUTHORIZED,
    component: 'Identification',
    topBar: 'IdentificationTopBarController',
    topBarProps: { page: RouteName.IDENTIFICATION },
  },
  {
    kind: 'modal',
    name: RouteName.ESIA_NATIVE_REDIRECT_TARGET,
    path: '/esia-login',
    access: RouteAccess.AUTHORIZED,
    component: 'EsiaRedirectTargetRoutePage',
    topBar: 'IdentificationTopBarController',
    topBarProps: { page: RouteName.ESIA_NATIVE_REDIRECT_TARGET, hidePreviousStep: true },
  },
  {
    kind: 'modal',
    name: RouteName.ESIA_ETSUPIS_REDIRECT_TARGET,
    path: '/esia-result',
    access: RouteAccess.AUTHORIZED,
    component: 'EsiaRedirectTargetRoutePage',
    topBar: 'IdentificationTopBarController',
    topBarProps: { page: RouteName.ESIA_ETSUPIS_REDIRECT_TARGET, hidePreviousStep: true },
  },
  {
    kind: 'modal',
    name: RouteName.PRIVACY_POLICY,
    path: '/privacy-policy',
    access: RouteAccess.AUTHORIZED,
    component: 'PrivacyPolicyRoutePage',
    title: titleOf('JS_SIDENT_PRIVACY_POLICY_DESKTOP'),
  },
  {
    kind: 'profile',
    name: RouteName.CUSTOMER_IDENTIFICATION_STATUS,
    path: '/customer-identification-status',
    component: 'CustomerIdentificationStatusRoutePage',
    title: titleOf('JS_IDENT_CAPTION'),
  },
]
