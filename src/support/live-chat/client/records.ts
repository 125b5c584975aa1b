import { toServerAddress } from '@/api/client'

/** From `ENDED` on the chat is over. */
export enum LiveChatStatus {
  /** Waits for an operator. */
  INCOMING = 1,
  IN_CHAT = 2,
  ENDED = 3,
  NO_ANSWER = 4,
  TIMEOUT = 5,
  MISSED = 6,
}

/** Who wrote a message. */
export enum LiveChatMessageType {
  staff = 'staff',
  client = 'client',
  system = 'system',
}

export enum LiveChatActionType {
  LIKE = 'LIKE',
  DISLIKE = 'DISLIKE',
  OPERATOR = 'OPERATOR',
}

export interface LiveChatFile {
  readonly url: string
  readonly name: string
}

/** Lies with the service and goes with the next message. */
export interface LiveChatUploadedFile extends LiveChatFile {
  readonly id: number
}

export interface LiveChatMessageRecord {
  readonly uid: string
  readonly date: number
  readonly messageType: LiveChatMessageType
  readonly actionType: string
  /** Empty when files go alone. */
  readonly message: string
  readonly files: readonly LiveChatFile[]
}

/** A button that the bot offers. */
export interface LiveChatActionRecord {
  /** A `LiveChatActionType`, or any other word for a button without an icon. */
  readonly type: string
  readonly title: string
  /** Goes back to the service unchanged. */
  readonly payload: unknown
}

export interface LiveChatRecord {
  /** The customer's first message, which is not part of the conversation. */
  readonly question: string
  readonly status: LiveChatStatus
  readonly started: number
  /** Oldest first. */
  readonly conversation: readonly LiveChatMessageRecord[]
  /** The operator is typing. */
  readonly typing: boolean
  /** The customer has rated this chat. */
  readonly hasSurvey: boolean
  readonly isInputDisabled: boolean
  /** A rating is asked for once the chat is over. */
  readonly isSurveyVisible: boolean
  readonly actions: readonly LiveChatActionRecord[]
  readonly surveyMessage: string
  /** 0 while there is none. */
  readonly surveyRating: number
}

/** The service may leave members out, or send null for them. */
export type SentChatRecord = { readonly [Name in keyof LiveChatRecord]?: LiveChatRecord[Name] | null }

export interface LiveChatSurveyAnswer {
  rating: number
  comment: string
}

/** The service may name its own files by their path. */
export const locateFile = <T extends LiveChatFile>(file: T): T => ({ ...file, url: toServerAddress(file.url) })

const locateFiles = (entry: LiveChatMessageRecord): LiveChatMessageRecord =>
  entry.files.length > 0 ? { ...entry, files: entry.files.map(locateFile) } : entry

/** What is not given has the value of a chat that has not begun. */
export function createChatRecord(given: SentChatRecord = {}): LiveChatRecord {
  return {
    question: given.question ?? '',
    status: given.status ?? LiveChatStatus.ENDED,
    started: given.started ?? Date.now(),
    conversation: given.conversation?.map(locateFiles) ?? [],
    typing: given.typing ?? false,
    hasSurvey: given.hasSurvey ?? false,
    isInputDisabled: given.isInputDisabled ?? false,
    isSurveyVisible: given.isSurveyVisible ?? false,
    actions: given.actions ?? [],
    surveyMessage: given.surveyMessage ?? '',
    surveyRating: given.surveyRating ?? 0,
  }
}

export const isLive = ({ status }: LiveChatRecord): boolean => status < LiveChatStatus.ENDED

/** The service names the files' URLs; any but a web one is neither shown, opened nor downloaded. */
export const isWebFile = ({ url }: LiveChatFile): boolean => /^https?:\/\//i.test(url)
