/*
 * Writes whether a certain application is installed into one field of one deposit form, on the
 * `INITIAL` step alone. A system, step or form that this does not concern comes back as the same
 * object, and the device is not asked.
 */
import type { DepositSystem } from '@/api'
import { isAppInstalled } from '@/device/phone'
import { PaymentsFormStep } from '../records'

const bankApp = { systemId: 'depetsupissberpay', fieldId: 'sberpay', packageName: 'ru.sberbankmobile' }

/** One system's form tells the server whether the payment can go on in the bank's own application. */
export async function withBankAppField(system: DepositSystem): Promise<DepositSystem> {
  const { id, formStep, uiFormSchema } = system
  const isAsked = id === bankApp.systemId && formStep === PaymentsFormStep.INITIAL
  if (!isAsked || !uiFormSchema?.fields.some((field) => field.id === bankApp.fieldId)) return system

  // A rejected question counts as `false`, so it cannot stop the form from loading.
  const defaultValue = String(await isAppInstalled(bankApp.packageName).catch(() => false))
  const fields = uiFormSchema.fields.map((field) => (field.id === bankApp.fieldId ? { ...field, defaultValue } : field))
  return { ...system, uiFormSchema: { ...uiFormSchema, fields } }
}
