/*
 * Decides what a tap on a chat file does and holds what the viewer shows. Both preview functions
 * turn their key, a url or an id, into an index within a list and hand the two to `open`, which
 * fills the viewer's refs or passes a document on.
 */
import { useI18n } from '@/core/app/i18n'
import { openDocument } from '@/device/links'
import { shallowRef } from 'vue'
import { isWebFile, LiveChatMessageType, type LiveChatFile } from '../client/records'
import { isImageFile } from '../conversation/chatFiles'
import { useLiveChatStore } from '../store/liveChat.store'

/** A tapped image opens the viewer, among all files of its author; a document opens outside, and the window hides. */
export function useFilePreview(hide: () => void) {
  const chat = useLiveChatStore()
  const { $t } = useI18n()
  const previewImages = shallowRef<readonly LiveChatFile[]>([])
  const currentPreviewImageIndex = shallowRef(0)
  const previewImageTitle = shallowRef('')

  function open(files: readonly LiveChatFile[], index: number, author: LiveChatMessageType) {
    const file = files[index]
    // A search without a match gives -1, which finds no file here, so nothing opens.
    if (!file || !isWebFile(file)) return
    if (!isImageFile(file)) {
      openDocument(file.url, undefined, true)
      hide()
      return
    }
    // The whole list is kept, documents included, because the index counts within it.
    previewImages.value = files
    currentPreviewImageIndex.value = index
    previewImageTitle.value =
      author === LiveChatMessageType.client ? $t('LIVECHAT_TEXT_YOU') : $t('LIVECHAT_TEXT_OPERATOR')
  }

  function previewSentFile({ url, type }: { url: string; type: LiveChatMessageType }) {
    // Flattened in conversation order: after a message with two files, the first file of the
    // author's next message has index 2.
    const files = chat.activeChat.conversation.flatMap((entry) => (entry.messageType === type ? entry.files : []))
    const index = files.findIndex((file) => file.url === url)
    open(files, index, type)
  }

  function previewWaitingFile(id: number) {
    const index = chat.tempFiles.findIndex((file) => file.id === id)
    open(chat.tempFiles, index, LiveChatMessageType.client)
  }

  // Only the list is emptied; the index and the title stay until the next image is opened.
  const closePreview = () => void (previewImages.value = [])

  return {
    previewImages,
    currentPreviewImageIndex,
    previewImageTitle,
    previewSentFile,
    previewWaitingFile,
    closePreview,
  }
}
