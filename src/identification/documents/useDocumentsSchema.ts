/*
 * Describes the document form to the form engine: schema holds the rules for the values, uiSchema
 * the order, widgets and texts. Both are computed from the upload store, so they follow when the
 * accepted reasons, formats and limits arrive or are cleared. The caller decides through
 * isCommentRequired whether a comment is a must.
 */
import { useI18n } from '@/core/app/i18n'
import type { FormSchema } from '@/core/utils/form'
import { FormWidget, type FormUiSchema } from '@/forms/engine/schema'
import { computed, type Ref } from 'vue'
import { useUploadDocumentsStore } from './uploadDocuments.store'
import { describeSizeLimits, toFileTypes } from './uploadRules'

export enum VerifyFormField {
  FILES = 'files',
  REASON = 'reason',
  COMMENT = 'comment',
}

const { FILES, REASON, COMMENT } = VerifyFormField

export function useDocumentsSchema(isCommentRequired: Readonly<Ref<boolean>>) {
  const { $t } = useI18n()
  const store = useUploadDocumentsStore()

  // The ids become strings because the schema declares the field as a string with these as its
  // allowed values.
  const reasons = computed(() => store.verifyReasons.map(({ id }) => String(id)))
  const maxFileSizeText = computed(() => {
    const limits = describeSizeLimits(store.maxFileSizeByExtension, $t('DUV2_MB_DATA_MEASUREMENT'))
    // Without limits the text stays empty, so that the hint is not a heading with nothing after
    // it.
    return limits && `${$t('DUV2_VERIFY_PAGE_DOCUMENT_RULES')} ${limits}`
  })

  // A reason that needs a comment moves COMMENT into the required list, so the schema is rebuilt
  // when the chosen reason changes that answer.
  const schema = computed<FormSchema>(() => ({
    $id: 'customer-verification',
    type: 'object',
    required: isCommentRequired.value ? [FILES, REASON, COMMENT] : [FILES, REASON],
    properties: {
      [REASON]: { type: 'string', enum: reasons.value },
      [FILES]: { type: 'array', minItems: 1 },
      [COMMENT]: { type: 'string', maxLength: 500 },
    },
  }))

  // A single reason is chosen beforehand, so ['4'] starts with '4'; with none or several the field
  // starts empty.
  const uiSchema = computed<FormUiSchema>(() => ({
    order: [REASON, FILES, COMMENT],
    submitButton: null,
    fields: {
      [REASON]: {
        widget: FormWidget.Select,
        title: $t('DUV2_VERIFY_SENDING_REASON_PLACEHOLDER'),
        labels: Object.fromEntries(store.verifyReasons.map(({ id, localizedName }) => [id, localizedName])),
        default: reasons.value.length === 1 ? reasons.value[0] : '',
        options: {
          label: $t('DUV2_VERIFY_SENDING_REASON'),
          hint: $t('DUV2_VERIFY_DOCUMENT_REASON'),
          dropdownMinWidth: 280,
        },
      },
      [FILES]: {
        widget: FormWidget.FileMultiple,
        title: $t('DUV2_VERIFY_PAGE_ADD_DOCUMENT'),
        options: {
          placeholder: $t('DUV2_VERIFY_PAGE_UPLOAD'),
          hint: maxFileSizeText.value,
          max: store.maxFilesNumber,
          fileTypes: toFileTypes(store.supportedFormats),
        },
      },
      [COMMENT]: {
        widget: FormWidget.MultilineTextInput,
        title: $t('DUV2_VERIFY_PAGE_COMMENT'),
        options: { placeholder: $t('DUV2_COMMENT_PLACEHOLDER'), rowsMin: 4 },
      },
    },
  }))

  return { schema, uiSchema }
}
