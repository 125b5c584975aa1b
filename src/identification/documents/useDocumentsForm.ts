/*
 * Runs the document form from typing to the final dialog. Every change and every submit is read
 * into one entered value, from which the comment rule, the oversized file and the field errors are
 * computed. A submit passes the checks, uploads through the store and reads the answers into
 * results, one for each file. These end in a dialog or in messages beside the files that failed.
 */
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName } from '@/core/app/ui-state/dialogs'
import { isFile } from '@/core/async'
import { isArray, isString } from '@/core/guards'
import type { FormExternalErrors } from '@/core/utils/form'
import type { FormOutput } from '@/forms/engine/schema'
import { computed, shallowRef } from 'vue'
import { useStepDialog } from '../page/useStepDialog'
import { FILE_EXISTS, isRefusal, readUploadResponse, type UploadFileResult } from './uploadDocument'
import { useUploadDocumentsStore, type DocumentsToUpload } from './uploadDocuments.store'
import { findOversizedFile, needsComment } from './uploadRules'
import { useDocumentsSchema, VerifyFormField } from './useDocumentsSchema'

/**
 * Values of an unexpected type become empty ones, which onSubmit then treats as an incomplete
 * form.
 */
function readForm({ formData: { files, reason, comment } }: FormOutput): DocumentsToUpload {
  return {
    files: isArray(files) ? files.filter(isFile) : [],
    reason: isString(reason) ? reason : '',
    comment: isString(comment) ? comment : '',
  }
}

/** The form of documents: what may be sent, and what the customer hears of each file. */
export function useDocumentsForm(focusField: (name: VerifyFormField) => void) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const store = useUploadDocumentsStore()
  const { tell, confirm } = useStepDialog('upload-documents')

  const entered = shallowRef<DocumentsToUpload>({ files: [], reason: '', comment: '' })
  const isLoading = shallowRef(false)
  /** Of the last upload, by file: the message moves with its file when another is removed. */
  const failures = shallowRef<ReadonlyMap<File, string>>(new Map())
  /** Until something is changed, another try would end the same. */
  let isRefusedAsItIs = false

  const isCommentRequired = computed(() => needsComment(entered.value.reason))
  const oversizedFile = computed(() => findOversizedFile(entered.value.files, store.maxFileSizeByExtension))
  const errors = computed<FormExternalErrors>(() =>
    Object.fromEntries(
      entered.value.files.flatMap((file, position) => {
        // The size error goes before the message of the last upload. The error key holds the
        // file's present position, so the second file reports under files/1.
        const message =
          file === oversizedFile.value ? $t('DUV2_UPLOAD_FILE_ERROR_SIZE_LIMIT') : failures.value.get(file)
        return message ? [[`${VerifyFormField.FILES}/${position}`, [{ message, value: file.name }]]] : []
      }),
    ),
  )

  function onChange(output: FormOutput) {
    const { reason, comment } = (entered.value = readForm(output))
    // Any change lifts the block, since the new files or reason may be accepted.
    isRefusedAsItIs = false
    if (output.field === (VerifyFormField.REASON as string) && !comment && !needsComment(reason)) {
      focusField(VerifyFormField.COMMENT)
    }
  }

  async function onSubmit(output: FormOutput): Promise<void> {
    // Stored before the checks below, because isCommentRequired and oversizedFile are computed
    // from it and must judge this output, not the one before.
    const documents = (entered.value = readForm(output))
    const { files, reason, comment } = documents
    const isComplete = files.length > 0 && reason && (comment || !isCommentRequired.value)
    if (!isComplete || output.errors || oversizedFile.value || isRefusedAsItIs || isLoading.value) return

    isLoading.value = true
    failures.value = new Map()
    const answers = await store.uploadDocuments(documents).finally(() => (isLoading.value = false))
    // The store gives nothing when the session has ended, so there is nobody to show a result to.
    if (!answers) return
    const results = answers.map((answer) => readUploadResponse(answer, $t))
    // This test must come first: FILE_EXISTS also has isOk set, so the next branch would announce
    // success for files that were all there already. One OK beside one FILE_EXISTS does count as
    // success.
    if (results.every(({ status }) => status === FILE_EXISTS)) await showAlreadySent(results.length)
    else if (results.every(({ isOk }) => isOk)) await showSuccess()
    else markFailures(files, results)
  }

  function markFailures(files: readonly File[], results: readonly UploadFileResult[]) {
    // Results come in the order of the files, so the position pairs them. Files that went through
    // get no entry.
    failures.value = new Map(
      files.flatMap((file, position) => {
        const result = results[position]
        return result?.isOk === false ? [[file, result.errorMessage]] : []
      }),
    )
    // One refusal is enough to block a repeat: OK with INVALID_FORMAT blocks, while FETCH_ERROR
    // alone leaves the way open for another try.
    isRefusedAsItIs = results.some(isRefusal)
  }

  const showAlreadySent = (count: number) =>
    tell({
      presetName: PresetName.ALERT_ERROR,
      message: count === 1 ? $t('DUV2_UPLOAD_FILE_ERROR_FILE_EXISTS') : $t('DUV2_UPLOAD_FILE_ERROR_FILES_EXISTS'),
      buttons: [{ kind: 'secondary' }],
    })

  async function showSuccess(): Promise<void> {
    const isDone = await confirm({
      presetName: PresetName.ALERT_SUCCESS,
      title: $t('DUV2_VERIFY_PAGE_FILES_IS_UPLOADED_TITLE'),
      message: $t('DUV2_VERIFY_PAGE_FILES_IS_UPLOADED_LABEL'),
      buttons: [
        { label: $t('DUV2_VERIFY_PAGE_FILES_IS_UPLOADED_BUTTON'), kind: 'secondary', action: DialogAction.CONFIRM },
      ],
    })
    if (isDone) router.back()
  }

  return { ...useDocumentsSchema(isCommentRequired), errors, isLoading, onChange, onSubmit }
}
