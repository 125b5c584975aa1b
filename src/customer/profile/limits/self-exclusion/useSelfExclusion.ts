/*
 * Leads a customer from the wish for a self-exclusion to the request and tells the period once it
 * has begun. `begin` asks for confirmation and then either opens the feedback modal or starts the
 * countdown, and the countdown calls `exclude` at zero. When the server wants a PIN code, the
 * exclusion is parked and the page is left; on the next visit the load finds it and calls
 * `exclude` directly, without a second question or countdown. The status and its dates are read
 * from the store.
 */
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, DialogComponent, PresetName, useDialogsStore, usePageDialog } from '@/core/app/ui-state/dialogs'
import { DateTime, DateTimeFormat } from '@/core/utils/date'
import { useIsStanding } from '@/core/utils/dom'
import { ButtonKind, IconSize } from '@/ui-kit/enums'
import { computed, shallowRef } from 'vue'
import { useResponsibleGamblingStore } from '../responsibleGambling.store'
import { usePinCodeCheck } from '../usePinCodeCheck'
import { useRestrictionLoad } from '../useRestrictionLoad'
import { useRestrictionQuestion } from '../useRestrictionQuestion'
import { ChangeOutcome, ResponsibleGamblingLimitsType } from '../vocabulary'

/**
 * A missing moment and 0 both give an empty text.
 */
const formatMoment = (moment: number | null | undefined) =>
  moment ? DateTime.formatTimeStamp(moment, DateTimeFormat.dayMonthYearHoursMinutes) : ''

const highlight = (moment: string) => `<span class="self-exclusion-moment">${moment}</span>`

/** The way into a self-exclusion: a question, perhaps the reason, a minute to think it over, perhaps the PIN code. */
export function useSelfExclusion() {
  const kind = ResponsibleGamblingLimitsType.SELF_EXCLUSION
  const { $t } = useI18n()
  const store = useResponsibleGamblingStore()
  const siteConfig = useSiteConfigStore()
  const dialogs = useDialogsStore()
  const isStanding = useIsStanding()
  const showPageDialog = usePageDialog()
  const confirm = useRestrictionQuestion()
  const pinCodeCheck = usePinCodeCheck(kind)

  const showFeedbackModal = shallowRef(false)
  const isExcluding = shallowRef(false)
  const formattedFrom = computed(() => formatMoment(store.selfExclusion?.from))
  const formattedUntil = computed(() => formatMoment(store.selfExclusion?.until))

  async function begin(): Promise<void> {
    if (!(await confirm($t('DUV2_SELF_EXCLUSION')))) return
    // With feedback enabled the path pauses here: nothing is counted down until `startCountdown`
    // is called from outside.
    if (siteConfig.isResponsibleGamblingFeedbackEnabled) showFeedbackModal.value = true
    else startCountdown()
  }

  /** The dialog leaves with the page: a customer who has escaped must not be excluded a minute later. */
  function startCountdown(): void {
    showFeedbackModal.value = false
    const { id, subscribe } = showPageDialog({
      presetName: PresetName.ALERT_WARNING,
      options: {
        modalComponent: DialogComponent.CountDownModal,
        iconSize: IconSize.SIZE_60,
        title: $t('JS_SELF_EXCLUSION_CONFIRM_TITLE'),
        confirmMessage: $t('DUV2_SELF_EXCLUSION'),
        buttons: [{ label: $t('JSPACC_SETT_CANCEL'), kind: ButtonKind.SECONDARY }],
      },
    })
    subscribe({
      // The dialog reports zero again every second. The answer false keeps it open.
      [DialogAction.MODAL_COUNTDOWN]: () => {
        // `exclude` sets this flag before its first wait, so the zero reported a second later
        // finds it true and sends no second request.
        if (!isExcluding.value) {
          // The request is about to leave, so the customer can no longer cancel or close the
          // dialog.
          dialogs.updateDialogProps(id, { buttons: [], isCloseAllowed: false })
          void exclude(id)
        }
        return false
      },
    })
  }

  async function exclude(countdownId?: string): Promise<void> {
    isExcluding.value = true
    const outcome = await store.doSelfExclusion()
    // The dialog has to go before the flag falls: if it stayed open, its next zero would start
    // another exclusion.
    if (countdownId) dialogs.closeDialog(countdownId)
    isExcluding.value = false
    // The store is up to date by now, but a customer who has left the page is neither sent to the
    // PIN code screen nor shown the result.
    if (!isStanding()) return
    if (outcome === ChangeOutcome.PinNeeded) await pinCodeCheck({ kind })
    else if (outcome === ChangeOutcome.Done) tellPeriod()
  }

  function tellPeriod(): void {
    // The store takes over the new status before it reports `Done`, so both dates already belong
    // to the exclusion that has just begun.
    const period = { from: highlight(formattedFrom.value), until: highlight(formattedUntil.value) }
    dialogs.showDialog({
      presetName: PresetName.ALERT_WARNING,
      options: {
        iconSize: IconSize.SIZE_60,
        title: $t('DUV2_OPERATION_FINISHED'),
        confirmMessage: $t('DUV2_SELF_EXCLUSION_MESSAGE', period),
        buttons: [{ kind: ButtonKind.SECONDARY }],
      },
    })
  }

  const { isLoading, failure, reload } = useRestrictionLoad(
    async (isSameVisit, parked) => {
      await store.loadSelfExclusion()
      // The visit is checked after the load, because the customer may have left while it ran. A
      // parked change of another kind is not carried out here.
      if (parked?.kind === kind && isSameVisit()) await exclude()
    },
    () => store.selfExclusion !== null,
  )

  return {
    selfExclusion: computed(() => store.selfExclusion),
    formattedFrom,
    formattedUntil,
    showFeedbackModal,
    isBusy: computed(() => isLoading.value || isExcluding.value),
    failure,
    reload,
    begin,
    startCountdown,
  }
}
