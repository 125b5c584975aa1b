import { reactive } from 'vue'
import type { InputPayload } from '../../core/events'

/** Keeps the values of a story's widgets as a form would. The function that it gives binds a widget to its field. */
export function useStoryForm(given: Record<string, unknown> = {}) {
  const values = reactive(given)

  function keep({ name, value }: InputPayload) {
    const [field = '', member] = name.split('/')
    values[field] = member ? { ...(values[field] as object), [member]: value } : value
  }

  return (name: string, options: Record<string, unknown> = {}) => ({
    name,
    options,
    value: values[name],
    onInput: keep,
    onChange: keep,
  })
}
