import { ApiError, getAppHeaders, RestClient } from '@/api/client'
import { getNativeAppConfig } from '@/device/plugins'
import type { LiveChatSurveyAnswer } from './records'
import {
  isCheckReply,
  isErrorReply,
  isOpenReply,
  isRecordReply,
  isResultReply,
  isStartReply,
  type LiveChatCheckReply,
  type LiveChatOpenReply,
  type LiveChatRecordReply,
  type LiveChatResultReply,
  type LiveChatStartReply,
  type LiveChatUploadReply,
} from './replies'

interface Addressed {
  /** The service's base URL; paths are appended as they stand. The service expects it in the body too, like `silent`. */
  endpoint: string
  silent?: boolean | undefined
}

interface LiveChatRequest extends Addressed {
  code: string
  session: string
  login: string
}

/**
 * The outside service that runs the chats. A reply that has the expected form is given back whatever its `result`.
 * Nothing is repeated after a lost connection: the service could not tell the repeat from a second message.
 */
export class LiveChatApi {
  private readonly client: RestClient

  constructor() {
    const { liveChatAccessToken } = getNativeAppConfig()
    this.client = new RestClient({
      origin: '',
      method: 'POST',
      credentials: 'same-origin',
      headers: {
        ...getAppHeaders(),
        ...(liveChatAccessToken && { Authorization: `Bearer ${liveChatAccessToken}` }),
        'X-App-Chat-Version': '2',
      },
    })
  }

  openLiveChat(request: LiveChatRequest & { platform: string }): Promise<LiveChatOpenReply> {
    return this.post('chat/open', request, isOpenReply)
  }

  startLiveChat(
    request: LiveChatRequest & { question: string; platform: string; version: 'DUV2'; betId: string },
  ): Promise<LiveChatStartReply> {
    return this.post('chat/start', request, isStartReply)
  }

  checkLiveChat(request: Addressed): Promise<LiveChatCheckReply> {
    return this.post('chat/check', request, isCheckReply)
  }

  getLiveChat(request: LiveChatRequest & { typing: boolean }): Promise<LiveChatRecordReply> {
    return this.post('chat/get', request, isRecordReply)
  }

  sendLiveChatMessage(request: LiveChatRequest & { message: string; files: number[] }): Promise<LiveChatRecordReply> {
    return this.post('chat/message', request, isRecordReply)
  }

  sendLiveChatAction(request: LiveChatRequest & { bot_payload: unknown }): Promise<LiveChatRecordReply> {
    return this.post('chat/bot/payload', request, isRecordReply)
  }

  closeLiveChat(request: LiveChatRequest): Promise<LiveChatResultReply> {
    return this.post('chat/close', request, isResultReply)
  }

  uploadLiveChat(request: LiveChatRequest & { files: readonly File[] }): Promise<LiveChatUploadReply> {
    const form = new FormData()
    for (const name of ['session', 'code', 'login'] as const) form.append(name, request[name])
    for (const file of request.files) form.append('files[]', file, file.name)
    return this.post('chat/mass-upload', request, isResultReply, form)
  }

  removeFileLiveChat(request: LiveChatRequest & { id: number }): Promise<LiveChatResultReply> {
    return this.post('chat/remove-file', request, isResultReply)
  }

  surveyLiveChat(request: LiveChatRequest & LiveChatSurveyAnswer): Promise<LiveChatResultReply> {
    return this.post('chat/survey', request, isResultReply)
  }

  private async post<Reply>(
    path: string,
    request: Addressed,
    guard: (reply: unknown) => boolean,
    data: unknown = request,
  ): Promise<Reply> {
    const { endpoint, silent } = request
    try {
      return await this.client.request<Reply>({
        endpoint: endpoint + path,
        data,
        guard,
        guardError: isErrorReply,
        silent,
      })
    } catch (error) {
      // Uncaught, it gets a dialog: no snack bar tells of this service, and its downtime is not the application's.
      if (error instanceof ApiError && !silent) error.isMutation = true
      throw error
    }
  }
}
