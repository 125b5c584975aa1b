import { Timer } from '@/core/async'
import { MediaHelper } from '@/core/utils/dom'

/** In a task of its own: setting up a player takes as long as drawing the message. */
export function playMessageSound(): void {
  Timer.setTimeout(() => void MediaHelper.playSound('message.mp3'), 0)
}
