/*
 * Describes the replies of the chat service and checks them at run time. The types serve the
 * callers, while `LiveChatApi` hands the matching guard to its client along with `isErrorReply`,
 * which recognises a refusal. A guard tests just the members it lists, so the others may still be
 * absent.
 */
import {
  arrayOfGuard,
  enumValueGuard,
  isBoolean,
  isNumber,
  isOptionalString,
  isString,
  isValidObject,
  type GuardMap,
} from '@/core/guards'
import { LiveChatMessageType, type LiveChatStatus, type LiveChatUploadedFile, type SentChatRecord } from './records'

export interface LiveChatResultReply {
  /** Anything but "OK" is a refusal that has changed nothing. */
  result: 'OK' | 'ERROR'
}

export interface LiveChatErrorReply {
  result: 'ERROR'
  errorStatus?: string
  errorMessage?: string
}

export interface LiveChatOpenReply extends LiveChatResultReply {
  /** The customer has a live chat, whose status is `chatStatus`. */
  chatActive: boolean
  /** Operators are on duty. */
  supportActive: boolean
  chatStatus: LiveChatStatus
  lastChat?: SentChatRecord | null
  /** A greeting in place of the application's own. */
  startText?: string | null
}

export type LiveChatStartReply = { result: 'OK'; chatActive: boolean; question: string } | LiveChatErrorReply

export interface LiveChatCheckReply {
  active: boolean
  chatStatus: LiveChatStatus
}

/**
 * The record's members may be missing or null; `createChatRecord` fills them in.
 */
export type LiveChatRecordReply = LiveChatResultReply & SentChatRecord

export interface LiveChatUploadReply extends LiveChatResultReply {
  files?: readonly LiveChatUploadedFile[]
}

/** Silent: the guard would print the conversation on the console. */
const shape = (guards: GuardMap) => (value: unknown) => isValidObject(value, guards, { silent: true })

/**
 * One message without a listed member makes the whole record reply invalid.
 */
const isMessage = shape({
  actionType: isString,
  date: isNumber,
  messageType: enumValueGuard(LiveChatMessageType),
  message: isString,
  uid: isString,
  files: arrayOfGuard(shape({ url: isString, name: isString })),
})

/**
 * Any number passes as `status`. A value beyond the known ones, such as 7, is not below `ENDED`,
 * so `isLive` takes that chat for over.
 */
export const isRecordReply = shape({
  question: isString,
  status: isNumber,
  started: isNumber,
  conversation: arrayOfGuard(isMessage),
  typing: isBoolean,
})

const isStarted = shape({ chatActive: isBoolean, question: isString })
const isRefusedStart = shape({ errorStatus: isString })
/**
 * A refusal with an `errorStatus` is a valid reply to a start, so callers have to tell the two
 * forms apart.
 */
export const isStartReply = (reply: unknown) => isStarted(reply) || isRefusedStart(reply)

export const isOpenReply = shape({ chatActive: isBoolean, supportActive: isBoolean, chatStatus: isNumber })
export const isCheckReply = shape({ active: isBoolean, chatStatus: isNumber })
/**
 * "ERROR" passes as well, which leaves it to the caller to look at `result`.
 */
export const isResultReply = shape({ result: (result) => result === 'OK' || result === 'ERROR' })
/**
 * `{ result: 'ERROR' }` is enough; the status and the message are optional.
 */
export const isErrorReply = shape({
  result: (result) => result === 'ERROR',
  errorStatus: isOptionalString,
  errorMessage: isOptionalString,
})
