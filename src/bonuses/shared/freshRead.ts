import type { GqlRequestOptions } from '@/api/client'
import { randomUuid } from '@/core/utils/text'

/** Equal reads share one answer. A read with an identifier of its own cannot join one from before a write. */
export const freshRead = (silent: boolean): GqlRequestOptions => ({ silent, id: randomUuid() })
