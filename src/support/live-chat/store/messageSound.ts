import { MediaHelper } from '@/core/utils/dom'

export function playMessageSound(): void {
  void MediaHelper.playSound('message.mp3')
}
