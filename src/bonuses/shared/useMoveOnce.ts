import type { GqlRequestOptions } from '@/api/client'
import { AlreadyCarriedOutError, useCustomerMemory, useMoneyWrites, useSessionEnd } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'

/**
 * Sends writes that move points or money: one at a time, and never again by themselves.
 *
 * Call it in a store, whose name it takes: a write outlasts the page.
 */
export function useMoveOnce(storeName: string) {
  const { sendOnce } = useMoneyWrites()
  const rememberCustomer = useCustomerMemory()
  const isMoving = shallowRef(false)
  useSessionEnd(() => (isMoving.value = false))

  /**
   * Gives nothing, and sends nothing, while another write is under way. `send` also fails when the answer says no.
   * Customers who try again after a lost answer may mean the same or one more: that it was done fails with an
   * `AlreadyCarriedOutError` then, since the server answers from memory, and does not tell which try it was.
   */
  async function moveOnce<Answer>(
    subject: string | number,
    send: (options: GqlRequestOptions) => Promise<Answer>,
  ): Promise<Answer | undefined> {
    if (isMoving.value) return undefined
    const isSameCustomer = rememberCustomer()
    isMoving.value = true
    let isRepeat = false
    try {
      const answer = await sendOnce(`${storeName} ${subject}`, (write) => {
        isRepeat = write.isRepeat
        return send({ ...write.requestOptions, silent: true })
      })
      if (isRepeat) throw new AlreadyCarriedOutError()
      return answer
    } finally {
      if (isSameCustomer()) isMoving.value = false
    }
  }

  return { isMoving: shallowReadonly(isMoving), moveOnce }
}
