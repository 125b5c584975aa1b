/*
 * Keeps the form schemas fetched so far in one map and hands out a computed view for each name it
 * serves. A view gives undefined until fetchSchema has stored the schema of its name, so a form
 * must cope with that gap.
 */
import { FormSchemaName, getFormSchema, type GetFormSchemaData } from '@/api'
import { getApiClient } from '@/api/client'
import type { FormSchema } from '@/core/utils/form'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'

/** Rules of forms that the server keeps by name. */
export const useFormsStore = defineStore('forms', () => {
  const schemas = shallowRef<Readonly<Partial<Record<FormSchemaName, FormSchema>>>>({})
  const schemaOf = (name: FormSchemaName) => computed(() => schemas.value[name])

  async function fetchSchema(name: FormSchemaName): Promise<void> {
    const answer: GetFormSchemaData | null = await getFormSchema(
      getApiClient(),
      (data) => data.queries.system.schemaContent,
      { options: { schema: name } },
    )
    if (!answer) return
    // A shallowRef notices only a new object as its value, so the map is copied, not changed in
    // place. Content that is not JSON throws here and rejects the call, with the map left as it
    // was.
    schemas.value = { ...schemas.value, [name]: JSON.parse(answer.content) as FormSchema }
  }

  return {
    restoreBySendSms: schemaOf(FormSchemaName.RESTORE_PASSWORD_SEND_SMS_TO_PHONE),
    restoreBySendLinkToEmail: schemaOf(FormSchemaName.RESTORE_PASSWORD_SEND_LINK_TO_EMAIL),
    restoreByEmail: schemaOf(FormSchemaName.RESTORE_PASSWORD_BY_EMAIL),
    restoreByPhone: schemaOf(FormSchemaName.RESTORE_PASSWORD_BY_PHONE),
    customerLimitsSchema: schemaOf(FormSchemaName.CUSTOMER_LIMITS),
    changePasswordSchema: schemaOf(FormSchemaName.CHANGE_PASSWORD),
    fetchSchema,
  }
})
