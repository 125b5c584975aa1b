/*
 * Opens a warning dialog for errors that have no visible field to stand at. Server refusals are
 * watched and told by themselves, while the form's own errors are told when `tellUnseenErrors` is
 * called. Both ways stay silent as soon as one of the faulty fields can show its error.
 */
import { PresetName, usePageDialog } from '@/core/app/ui-state/dialogs'
import { isString } from '@/core/guards'
import type { FormExternalErrors } from '@/core/utils/form'
import { StringUtils } from '@/core/utils/text'
import { computed, watch, type Ref } from 'vue'
import { canShowError, entryOf, splitPath } from './readSchema'
import type { FormUiSchema } from './schema'
import type { ErrorsByField } from './shownErrors'

interface Options {
  uiSchema: Readonly<Ref<FormUiSchema>>
  customErrors: Readonly<Ref<FormExternalErrors>>
}

/** Tells in a dialog what no field can show, or the customer would press the button in vain. */
export function useUnseenFaults({ uiSchema, customErrors }: Options) {
  const showDialog = usePageDialog()
  // True for an empty list as well, hence the size check in `tellUnseenErrors`; in `refusal` an
  // empty list simply joins to ''.
  const isUnseen = (names: readonly string[]) => !names.some((name) => canShowError(uiSchema.value, name))

  const tell = (text: string) =>
    showDialog({
      presetName: PresetName.ALERT_WARNING,
      options: { confirmMessage: StringUtils.escapeSpecialCharacters(text) },
    })

  const refusal = computed(() => {
    const refused = Object.entries(customErrors.value).filter(([, errors]) => errors.some(({ message }) => message))
    const texts = refused.flatMap(([, errors]) => errors.map(({ message }) => message.trim()))
    return isUnseen(refused.map(([path]) => splitPath(path).field)) ? texts.filter(Boolean).join('. ') : ''
  })
  // The watcher compares strings, so a new errors object with the same text opens no second
  // dialog.
  watch(refusal, (text) => text && tell(text))

  /** After a submit. */
  function tellUnseenErrors(errors: ErrorsByField) {
    if (errors.size === 0 || !isUnseen([...errors.keys()])) return
    // The default texts speak of "this field".
    const lines = [...errors].map(
      ([name, error]) => `${entryOf(uiSchema.value, name).title || name}: ${isString(error) ? error : ''}`,
    )
    tell(lines.join('. '))
  }

  return { tellUnseenErrors }
}
