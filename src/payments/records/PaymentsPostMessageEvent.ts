import { PostMessageEvent } from '@/core/app/ui-state/post-message'

export class PaymentsPostMessageEvent extends PostMessageEvent {
  /** From a result page inside the provider's frame to the application around it: `{ status: boolean }`. */
  static readonly depositok = new PaymentsPostMessageEvent('depositok')
}
