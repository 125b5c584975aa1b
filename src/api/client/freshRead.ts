import { randomUuid } from '@/core/utils/text'
import type { GqlRequestOptions } from './types'

/** Equal reads share one answer. A read with an identifier of its own cannot join one from before a write. */
export const freshRead = (silent: boolean): GqlRequestOptions => ({ silent, id: randomUuid() })
