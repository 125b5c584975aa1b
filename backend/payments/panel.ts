/*
 * Shows the newest payments on a control panel and lets its user decide how they end. The view
 * describes buttons whose `call` names a route of the table below and whose values are what that
 * route reads back. One route queues a refusal that `askBank` spends on a later payment, the other
 * brings an unfinished payment to paid or failed.
 */
import { Refusal, type Route } from '../area.ts'
import { customerIn, numberIn, readJson, type Section } from '../sections.ts'
import { completeDeposit, failPayment, paymentsOf } from './book.ts'
import { catalogueOf } from './catalogue.ts'
import { orderedRefusals } from './checks.ts'
import { isUnfinished } from './past.ts'

/**
 * Counts over all customers together. An unfinished payment older than these gets no buttons,
 * though the settle route would still take its login and id.
 */
const mostShown = 30

export const paymentsSection: Section = {
  id: 'payments',
  title: 'Payments',
  order: 45,
  view: (call) => {
    const { refusals, cardNumbers } = catalogueOf(call)
    return {
      note:
        `Amounts that always fail: ${refusals.map(({ amount }) => amount).join(', ')}. ` +
        `Cards that get no token: ${cardNumbers.map(({ pan }) => pan).join(', ')}. ` +
        `Payments still to be refused: ${orderedRefusals(call.world).length}.`,
      controls: [
        {
          label: 'Refuse the next payment',
          call: 'POST /backend/payments/refuse',
          fields: [
            {
              name: 'code',
              label: 'With',
              choices: refusals.map(({ errorCode }) => ({ value: errorCode, label: errorCode })),
            },
          ],
        },
      ],
      rows: call.world.customers.all
        .flatMap((customer) => paymentsOf(customer).map((payment) => ({ customer, payment })))
        .sort((one, other) => other.payment.date - one.payment.date)
        .slice(0, mostShown)
        .map(({ customer: { login, currency }, payment }) => ({
          id: payment.id,
          title: `${login}: ${payment.direction.toLowerCase()} of ${payment.amount} ${currency} by ${payment.systemId}`,
          lines: [payment.status],
          controls: (isUnfinished(payment.status) ? [true, false] : []).map((isPaid) => ({
            label: isPaid ? 'Complete' : 'Fail',
            call: 'POST /backend/payments/settle',
            values: { login, id: payment.id, isPaid },
          })),
        })),
    }
  },
}

export const paymentControls: Record<string, Route> = {
  'POST /backend/payments/refuse': async (call) => {
    const { code } = await readJson(call)
    // The code has to be a known one: `askBank` would take an unknown code off the queue, find no
    // refusal for it and let the payment through.
    const refusal = catalogueOf(call).refusals.find(({ errorCode }) => errorCode === code)
    if (!refusal) throw new Refusal('WRONG_VALUE', '"code" must be one of the refusals in demo/payments.json.')
    orderedRefusals(call.world).push(refusal.errorCode)
  },
  'POST /backend/payments/settle': async (call) => {
    const told = await readJson(call)
    const customer = customerIn(told, call.world)
    const payment = paymentsOf(customer).find(({ id }) => id === numberIn(told, 'id'))
    // A page drawn earlier may still show buttons for a payment that has ended since. Settling it
    // again would move the balance twice.
    if (!payment || !isUnfinished(payment.status)) throw new Refusal('WRONG_VALUE', 'No such payment is under way.')
    // Anything but a literal true counts as failed. A paid withdrawal needs no more than its new
    // status, as the money left the balance at the request, while a paid deposit has yet to be
    // credited.
    if (told['isPaid'] !== true) failPayment(call.world, customer, payment)
    else if (payment.direction === 'DEPOSIT') completeDeposit(call.world, customer, payment)
    else payment.status = 'PAY_EXECUTED'
  },
}
