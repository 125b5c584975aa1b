import { localStorageManager } from '@/core/storage'

const key = 'startedChat'

function hashOf(text: string): string {
  let hash = 0
  for (let index = 0; index < text.length; index++) hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0
  return String(hash)
}

/** A mark on the device while a chat that this customer started has not been seen to end. */
export const startedChat = {
  note: (login: string) => localStorageManager.setItem(key, hashOf(login)),
  forget: () => localStorageManager.removeItem(key),
}
