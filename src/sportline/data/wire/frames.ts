import { isArray, isNil, isNull, isNumber, isString, isValidObject, type GuardMap, type GuardTest } from '@/core/guards'
import type {
  GetEventsChangesResponse,
  GetEventsResponse,
  GetHeadlineChangesEventsResponse,
  GetHeadlineEventsResponse,
} from './types'

// The first of two checks: an answer's frame. Its events are checked one by one afterwards.

function frame(members: GuardMap): GuardTest {
  return (answer) => isValidObject(answer, members, { silent: true })
}

// The events are counted anew, and a list without a tag is asked for in full: neither is worth the prices.
const listMembers = { totalCount: [isNull, isNumber], vtag: [isNil, isString] }
const isEventsFrame = frame({ ...listMembers, events: isArray })
const isChangesFrame = frame({ ...listMembers, data: isArray })

function isHeadlineFrame(answer: unknown, isListFrame: GuardTest): boolean {
  const total = [isNil, isNumber]
  const list = [isNil, isListFrame]
  return frame({ total, liveTotal: total, prematchTotal: total, events: list, live: list, prematch: list })(answer)
}

export function assertGetEventsResponse(answer: unknown): asserts answer is GetEventsResponse<unknown> {
  if (!isEventsFrame(answer)) throw new Error('UnknownGetEventsResponse assertion failed')
}

export function assertGetEventsChangesResponse(answer: unknown): asserts answer is GetEventsChangesResponse<unknown> {
  if (!isChangesFrame(answer)) throw new Error('UnknownGetEventsChangesResponse assertion failed')
}

export function assertGetHeadlineEventsResponse(answer: unknown): asserts answer is GetHeadlineEventsResponse<unknown> {
  if (!isHeadlineFrame(answer, isEventsFrame)) throw new Error('UnknownGetHeadlineEventsResponse assertion failed')
}

export function assertGetHeadlineChangesEventsResponse(
  answer: unknown,
): asserts answer is GetHeadlineChangesEventsResponse<unknown> {
  if (!isHeadlineFrame(answer, isChangesFrame))
    throw new Error('UnknownGetHeadlineChangesEventsResponse assertion failed')
}
