/*
 * Gives headlines their shared logic for opening, closing and counting events. It holds no open
 * state of its own: it reads `isExpanded` from the props and emits the state it wants, and the
 * owner answers by changing the prop.
 */
import { useI18n, useI18nLocale } from '@/core/app/i18n'
import { PluralForm } from '@/core/utils/text'
import { computed } from 'vue'

export interface ExpandableHeadlineProps {
  /** With a key the headline opens and closes its block. */
  expandKey?: string | null | undefined
  isExpanded?: boolean | undefined
  /** 0 and false show no count. */
  countEvents?: number | boolean | undefined
}

export interface PrimaryHeadlineProps extends ExpandableHeadlineProps {
  /** It heads events that start soon. */
  isComing?: boolean | undefined
  isMarketTypesSelectionEnabled?: boolean | undefined
}

export type ExpandableHeadlineEvents = { 'toggle-expand-state': [wanted: { value: boolean }] }

export function useExpandableHeadline(
  props: Readonly<ExpandableHeadlineProps>,
  emit: (event: 'toggle-expand-state', wanted: { value: boolean }) => void,
) {
  const { $t } = useI18n()
  const { locale } = useI18nLocale()
  // An empty key counts as none. Such a headline is not collapsed, whatever `isExpanded` says.
  const isExpandable = computed(() => Boolean(props.expandKey))

  return {
    isExpandable,
    isCollapsed: computed(() => isExpandable.value && !props.isExpanded),
    count: computed(() => (typeof props.countEvents === 'number' ? props.countEvents : 0)),

    toggleExpandState(): void {
      // With `isExpanded` absent the block counts as closed, so the first toggle asks for true.
      if (isExpandable.value) emit('toggle-expand-state', { value: !props.isExpanded })
    },

    textEvent: (count: number) =>
      PluralForm.plural(
        [$t('DUV2_SPORT_EVENTS_COUNT_ONE'), $t('DUV2_SPORT_EVENTS_COUNT_TWO'), $t('DUV2_SPORT_EVENTS_COUNT_FEW')],
        count,
        locale.value,
      ),
  }
}
