/*
 * Mounts the form with bare slots in place of its widgets, so that tests can play the customer
 * without any real input. Each time a slot is drawn, it stores what the form gave it under the
 * field's name. Events go in through the handlers of one such slot, and the answer is read from
 * what the form has emitted. Outputs can be read at once, but the stored props change only when
 * Vue draws again, so a test must await that before it looks at them.
 */
import { mount } from '@vue/test-utils'
import { defineComponent, h, type ComponentInstance } from 'vue'
import type { FormSchema } from '@/core/utils/form'
import { useI18nStore } from '@/core/app/i18n'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { standInPhone } from '@/device/testing/standInPhone'
import type { InputPayload } from '../../core/events'
import { drawnNamesOf, entryOf, widgetOf } from '../readSchema'
import type { FormOutput, FormUiSchema } from '../schema'
import VForm from '../VForm.vue'
import type { FormWidgetSlotProps } from '../widgetSlot'

const texts = {
  DUV2_FORM_ERROR_REQUIRED_DEFAULT: 'Fill in %field%',
  DUV2_FORM_ERROR_PATTERN_DEFAULT: 'Check %field%',
  DUV2_FORM_ERROR_MIN_LENGTH_DEFAULT: '%field%: at least %limit%',
  DUV2_FORM_ERROR_MIN_ITEMS_DEFAULT: 'Add a file',
  DUV2_FORM_WRONG_FORMAT: 'Wrong format',
  DUV2_INCORRECT_DATE: 'No such date',
  DUV2_ERROR_UNDER_MIN_BIRTH_YEAR: 'No such birthday',
  DUV2_LEGAL_AGE_START: 'From',
  DUV2_LEGAL_AGE_END: 'years',
  DUV2_FILE_WRONG_FORMAT: 'Wrong file',
  DUV2_FILE_ALREADY_CHOSEN: 'Twice',
}

/** Short English texts for the form's default messages. */
export async function loadFormTexts(): Promise<void> {
  standInPhone()
  const translations = Object.entries(texts).map(([key, value]) => ({ key, value }))
  // The settings request is left pending for good, so nothing that waits for it goes on during a
  // test.
  stubOperations({ getTranslations: () => ({ translations }), getRootSettings: () => new Promise(() => {}) })
  await useI18nStore().loadPrimaryKeys(true)
}

/**
 * Without `inheritAttrs: false`, attributes passed to the widget would land on the span.
 */
const BareWidget = defineComponent({ inheritAttrs: false, render: () => h('span') })

type MoreProps = Partial<ComponentInstance<typeof VForm>['$props']>

/** A form whose widgets are all slots, so that a test can send it any event and see what each field is given. */
export function drawBareForm(schema: FormSchema, uiSchema: FormUiSchema, more: MoreProps = {}) {
  // Holds the latest drawing of each field. An entry stays when its field is no longer drawn, so
  // `propsOf` can still return the old props.
  const given = new Map<string, FormWidgetSlotProps>()
  const drawWidget = (slot: FormWidgetSlotProps) => {
    given.set(slot.props.name, slot)
    return h(BareWidget)
  }
  // Slots are keyed by widget name, so two fields with the widget "Text" share one slot, and
  // `drawWidget` tells them apart by `props.name`. The names are taken from the first `uiSchema`:
  // a widget that a test brings in later through new props has no slot here.
  const widgets = drawnNamesOf(uiSchema).map((name) => [widgetOf(entryOf(uiSchema, name)), drawWidget])
  const form = mount(VForm, { props: { schema, uiSchema, ...more }, slots: Object.fromEntries(widgets) })

  function send(event: 'input' | 'change' | 'focus' | 'blur', payload: InputPayload): FormOutput {
    // Any slot's handlers will do, because the payload names the field. At least one field must
    // have been drawn, otherwise there is no slot to take them from.
    const [anyWidget] = given.values()
    anyWidget!.events[event](payload)
    // `emitted` gathers all events since mounting, so the last one belongs to this call. That
    // relies on the form emitting before the handler returns.
    return form.emitted<[FormOutput]>(event)!.at(-1)![0]
  }

  return {
    form,
    send,
    type: (name: string, value: unknown) => send('input', { name, value }),
    // Carries no value: a blur leaves the data as it is and can only mark the field as touched.
    leave: (name: string) => send('blur', { name }),
    output: () => form.vm.getCurrentOutput(),
    propsOf: (name: string) => given.get(name)!.props,
    submit: () => {
      form.vm.submit()
      return form.emitted<[FormOutput]>('submit')!.at(-1)![0]
    },
  }
}

/**
 * Null stays null, so a test can tell "no errors" from a record.
 */
export const asRecord = (errors: FormOutput['errors']) => errors && Object.fromEntries(errors)

/** A form with one phone field, whose prefix decides how long the number is. */
export const phoneForm = {
  schema: {
    required: ['phone'],
    properties: {
      phone: {
        type: 'object',
        required: ['prefix', 'suffix'],
        properties: { prefix: { type: 'string' }, suffix: { type: 'string' } },
        ...(JSON.parse(`{
          "if": { "properties": { "prefix": { "const": "7" } } },
          "then": { "properties": { "suffix": { "pattern": "^[0-9]{10}$" } } },
          "else": { "properties": { "suffix": { "pattern": "^[0-9]{9}$" } } }
        }`) as FormSchema),
      },
    },
  },
  uiSchema: {
    order: ['phone'],
    fields: {
      phone: { widget: 'Phone', title: 'Phone' },
      prefix: { default: '7' },
      suffix: { widget: 'PhoneSuffix', default: '' },
    },
  },
}
