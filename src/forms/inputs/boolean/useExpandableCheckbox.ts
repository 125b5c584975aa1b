import { computed, shallowReadonly, shallowRef } from 'vue'
import type { DataTestValue } from '@/core/utils/dom'
import { IconName, IconSize } from '@/ui-kit/enums'

/** Marks for browser tests. */
export enum AcceptTermsDataTest {
  AcceptTermsElement = 'accept-terms-element',
  AcceptTermsExpandToggle = 'accept-terms-expand-toggle',
  AcceptTermsText = 'accept-terms-text',
  AcceptTermsCheckbox = 'accept-terms-checkbox',
  AcceptTermsLinkToAgreement = 'accept-terms-link-to-agreement',
  AcceptTermsLinkToExtraAgreement = 'accept-terms-link-to-extra-agreement',
  AcceptTermsLinkToOffer = 'accept-terms-link-to-offer',
  AcceptTermsLinkToExtraOffer = 'accept-terms-link-to-extra-offer',
}

export interface ExpandableCheckboxProps {
  /** The full text is unfolded at first; later only the customer folds and unfolds it. */
  open?: boolean | undefined
  name?: string | undefined
  checked?: boolean | undefined
  disabled?: boolean | undefined
  error?: string | undefined
  tabIndex?: number | undefined
  inputDataTest?: DataTestValue | undefined
}

/** For a check box of consent, whose short text unfolds into the full one. */
export function useExpandableCheckbox(props: Readonly<ExpandableCheckboxProps>) {
  const isExpanded = shallowRef(props.open ?? false)

  const checkboxProps = computed(() => {
    const { name, checked, disabled, error, tabIndex, inputDataTest } = props
    return { id: name, name, checked, disabled, error, tabIndex, inputDataTest }
  })
  const chevronProperties = computed(() => ({
    name: isExpanded.value ? IconName.EXPAND_UP : IconName.EXPAND_DOWN,
    size: IconSize.SIZE_24,
  }))

  function toggleExpand() {
    isExpanded.value = !isExpanded.value
  }

  return { isExpanded: shallowReadonly(isExpanded), toggleExpand, checkboxProps, chevronProperties }
}
