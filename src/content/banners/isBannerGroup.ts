import type { BannerGroup } from '@/api'
import { isArray, isArrayOf, isRecord } from '@/core/guards'

const isParameter = (value: unknown) => isRecord(value) && isArray(value['availableValues'])
const isRoute = (value: unknown) => isRecord(value) && isArrayOf(isParameter, value['parameters'])

/** Editors put the groups together by hand. One that lacks a part must not take the others away. */
export const isBannerGroup = (value: unknown): value is BannerGroup =>
  isRecord(value) && isArrayOf(isRecord, value['banners']) && isArrayOf(isRoute, value['displayRoutes'])
