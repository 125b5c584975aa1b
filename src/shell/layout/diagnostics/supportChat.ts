/** What the diagnostics need of the support's live chat. */
interface SupportChat {
  readonly isChatActive: boolean
  message: (text: string) => Promise<unknown>
}

let findChat: () => SupportChat | undefined = () => undefined

/** The chat's owner hands its store over at start-up; until then a result can only be copied. */
export function provideSupportChat(find: () => SupportChat | undefined): void {
  findChat = find
}

export const useSupportChat = () => findChat()
