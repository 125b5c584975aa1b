/*
 * Keeps the choice between the saved cards and a new one in step with the payments module. A
 * change goes through select, which passes the token to the module, stores it and then calls
 * onChange. That happens on mount, when the list changes and when the widget is hidden. Deletion
 * asks the customer first, and the watcher on the list then moves the choice off a card that is
 * gone.
 */
import { computed, onMounted, shallowRef, watch } from 'vue'
import { useI18n } from '@/core/app/i18n'
import { DialogAction, PresetName, useAsk } from '@/core/app/ui-state/dialogs'
import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { StringUtils } from '@/core/utils/text'
import { NEW_CARD_TOKEN } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { CreditCardLabel } from './CreditCardLabel'

/** The choice among the saved cards. It begins with `startToken` when the list has such a row. */
export function useSavedCards(startToken: string, onChange: (token: string) => void) {
  const { state, getters, actions } = usePaymentsModule()
  const { $t } = useI18n()
  const ask = useAsk()

  const creditCards = computed(() => state.creditCards)
  const allowNewCard = computed(() => getters.allowNewCard)
  const shown = shallowRef(true)

  const findCard = (token: string) => creditCards.value.find((card) => card.token === token)
  const isOffered = (token: string) => (token === NEW_CARD_TOKEN ? allowNewCard.value : Boolean(findCard(token)))
  // A token that is not offered gives way to the first saved card. With an empty list the result
  // is the new card, even when allowNewCard is false.
  const orFirst = (token: string) => (isOffered(token) ? token : creditCards.value[0]?.token || NEW_CARD_TOKEN)
  const selectedToken = shallowRef(orFirst(startToken))

  function select(token: string) {
    actions.setCreditCardType(token)
    selectedToken.value = token
    onChange(token)
  }

  // The start choice is selected once more, so that the module and the owner hear of it without a
  // click.
  onMounted(() => select(selectedToken.value))
  // The chosen card may have been deleted.
  watch(creditCards, () => {
    // Hiding the widget has selected the new card, and a list that changes meanwhile must not
    // bring a saved card back.
    if (shown.value) select(orFirst(selectedToken.value))
  })
  useEventBusSubscription(AppBusEvent.SHOW_CREDIT_CARDS_WIDGET, ({ show }) => {
    shown.value = show
    if (!show) select(NEW_CARD_TOKEN)
  })

  async function askToDelete(token: string) {
    const card = findCard(token)
    if (!card) return
    const label = new CreditCardLabel(card.type ?? '', card.pan ?? '')
    // The label becomes part of a markup string, so its text is escaped before the span is put
    // around it.
    const name = `<span class="modal__text-mark">${StringUtils.escapeSpecialCharacters(label.getName())}</span>`
    const answer = await ask({
      presetName: PresetName.CONFIRM,
      options: {
        title: $t('DUV2_CARD_DELETE_TITLE'),
        confirmMessage: `${$t('DUV2_CARD_DELETE_DESCR_START')} ${name} ${$t('DUV2_CARD_DELETE_DESCR_END')}`,
        buttons: [{ label: $t('DUV2_CARD_DELETE') }],
      },
    })
    if (answer === DialogAction.CONFIRM) await actions.deleteCreditCard(card)
  }

  return { creditCards, allowNewCard, shown, selectedToken, select, askToDelete }
}
