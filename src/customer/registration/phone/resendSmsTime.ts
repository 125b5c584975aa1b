import type { PhoneCodeMethod } from '@/api'
import { onBeforeUnmount, onMounted } from 'vue'

/** The blocks of a phone confirmation only show the countdown: their parent owns it, and asks for the codes. */
export interface ResendSmsTimeProps {
  /** Seconds until a new code may be asked for. */
  resendSmsTimeOut: number
}

export interface ResendSmsTimeEmits {
  'resume-resend-sms-timeout': []
  'pause-resend-sms-timeout': []
  /** Without a method, by the current one. */
  'resend-sms-code': [method?: PhoneCodeMethod]
  'go-to-change-phone-number': []
}

type Emit = ((event: 'resume-resend-sms-timeout') => void) & ((event: 'pause-resend-sms-timeout') => void)

/** The parent's countdown runs while the block is on the screen. */
export function useResendSmsTime(emit: Emit): void {
  onMounted(() => emit('resume-resend-sms-timeout'))
  onBeforeUnmount(() => emit('pause-resend-sms-timeout'))
}
