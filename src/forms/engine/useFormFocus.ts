import { nextTick, onMounted, watch, type Ref } from 'vue'
import { useRootStore } from '@/core/app/stores/root'
import { isFocusable } from '@/core/utils/form'
import { drawnNamesOf } from './readSchema'
import { FormFocusType, type FormUiSchema } from './schema'

export function useFormFocus(uiSchema: Readonly<Ref<FormUiSchema>>) {
  const widgets = new Map<string, unknown>()
  /** A field that was asked for while the code of its widget was still on its way. */
  let awaited: string | undefined

  function focusByName(name: string) {
    const widget = widgets.get(name)
    awaited = !widget && drawnNamesOf(uiSchema.value).includes(name) ? name : undefined
    if (isFocusable(widget)) widget.focus()
  }

  function focusByIndex(index: number) {
    const name = drawnNamesOf(uiSchema.value)[index]
    if (name !== undefined) focusByName(name)
  }

  function registerWidget(name: string, widget: unknown) {
    widgets.set(name, widget)
    if (!widget || awaited !== name) return
    // A widget is registered before its own template refs are set.
    void nextTick(() => awaited === name && focusByName(name))
  }

  onMounted(() => {
    const { focus } = uiSchema.value
    if (focus?.type !== FormFocusType.OnMount) return
    focusByName(focus.field)
    // Until the application's first page is ready nothing shows, and what does not show takes no focus.
    const root = useRootStore()
    const isShown = () => root.isAppMainContentLoaded
    if (!isShown()) watch(isShown, () => nextTick(() => focusByName(focus.field)), { once: true, flush: 'post' })
  })

  return {
    focusByName,
    focusByIndex,
    registerWidget,
    /** A widget that arrives late must not take the focus from a field that the customer has begun with. */
    stopAwaitingFocus: () => void (awaited = undefined),
  }
}
