// The payment provider: its page on another origin, and the addresses by which it leads back.
import { randomUUID } from 'node:crypto'
import type { BankCard } from '@/api'
import { Content, keptFor, type Call, type OutsideCall, type OutsideRoute, type Route } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { Language } from '../demo.ts'
import { escapeHtml, outsidePage } from '../outside.ts'
import type { World } from '../world.ts'
import { completeDeposit, failPayment } from './book.ts'
import type { Payment, PaymentStatus } from './payment.ts'
import { savedCardsOf } from './catalogue.ts'

interface Order {
  customer: Customer
  payment: Payment
  /** The application's. */
  origin: string
  language: Language
  saveCard: () => void
}

const orders = keptFor((_world: World) => new Map<string, Order>())

const verdicts = {
  pay: { ru: 'Оплатить', en: 'Pay' },
  later: { ru: 'Оплатить с задержкой', en: 'Pay with a delay' },
  refuse: { ru: 'Отклонить платёж', en: 'Refuse the payment' },
}
const toPay = { ru: 'К оплате', en: 'To pay' }
const leadingBack = { ru: 'Возвращаемся…', en: 'Leading back…' }
const resultPages: Partial<Record<PaymentStatus, string>> = {
  PAY_EXECUTED: '/depositok',
  PAY_PROCESSING: '/depositprocess',
}

/** Gives the address of the payment's page. A new card is saved once it has paid. */
export async function openOrder(call: Call, payment: Payment, newCard?: BankCard): Promise<string> {
  const { customer, session, world, language } = call
  const cards = savedCardsOf(call)
  const saveCard = () => {
    if (newCard && !cards.some(({ pan }) => pan === newCard.pan)) cards.push(newCard)
  }
  const key = randomUUID()
  orders(world).set(key, { customer, payment, origin: session.origin, language, saveCard })
  return `${await world.outside.address()}/pay/${key}`
}

const noOrder = () => new Content('text/plain', 'There is no such order.', 404)
const leadTo = (address: string) => `<meta http-equiv="refresh" content="0; url=${escapeHtml(address)}">`

async function showOrder({ world, params: { key = '' }, query, body }: OutsideCall): Promise<Content> {
  const order = orders(world).get(key)
  if (!order) return noOrder()
  const { payment, customer, language } = order
  const fields = [...query, ...new URLSearchParams((await body()).toString())]
  return outsidePage(
    `${toPay[language]} ${payment.amount} ${customer.currency}`,
    [
      ...fields.map(([name, value]) => `<p>${escapeHtml(name)}: ${escapeHtml(value)}</p>`),
      ...Object.entries(verdicts).map(
        ([verdict, label]) =>
          `<form method="post" action="/pay/${key}/${verdict}"><button>${label[language]}</button></form>`,
      ),
    ].join(''),
    language,
  )
}

/** Only the first verdict counts: the page may be open twice, in a frame and in the payment window. */
function decide({ world, params: { key = '', verdict } }: OutsideCall): Content {
  const order = orders(world).get(key)
  if (!order) return noOrder()
  const { customer, payment } = order
  if (payment.status === 'PAY_STARTED') {
    if (verdict === 'pay') {
      completeDeposit(world, customer, payment)
      order.saveCard()
    } else if (verdict === 'later') payment.status = 'PAY_PROCESSING'
    else failPayment(world, customer, payment)
  }
  const address = order.origin + (resultPages[payment.status] ?? '/depositfail')
  return outsidePage(leadingBack[order.language], leadTo(address), order.language)
}

export const providerPages: Record<string, OutsideRoute> = {
  'GET /pay/:key': showOrder,
  'POST /pay/:key': showOrder,
  'POST /pay/:key/:verdict': decide,
}

/**
 * Providers know the result pages as paths, the application as routes behind "#".
 * A page and no HTTP redirect: the payment window tells the outcome by the path that has loaded.
 */
export const returnPaths: Record<string, Route> = Object.fromEntries(
  ['depositok', 'depositprocess', 'depositfail', 'withdrawalok']
    .flatMap((page) => [page, `${page}2`])
    .map((page) => [
      `GET /${page}`,
      ({ language }) => outsidePage(leadingBack[language], leadTo(`/#/${page}`), language),
    ]),
)
