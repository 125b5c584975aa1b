import type { FormValues } from '@/forms/engine/schema'

/** The keys under which the registration page provides its submits to the stages. */
export enum RegistrationOperation {
  ProcessRegistration = 'ProcessRegistration',
  ProcessChangePhone = 'ProcessChangePhone',
  ProcessValidatePhone = 'ProcessValidatePhone',
}

/** Ends when the server has answered, or the customer has closed the captcha. */
export type Submit = (formData: FormValues) => Promise<void>
