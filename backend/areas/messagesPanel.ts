/*
 * Gives the control panel a section for writing to customers by every channel the application has:
 * operator's messages, notices, CRM messages and pushes. Each control posts its `kind` and its
 * fields to one route, where `send` picks the sender of that name from `senders`. The names in
 * `controlsFor` and the keys of `senders` must therefore agree. The view also counts what each
 * customer has received and how many windows take pushes.
 */
import { Refusal, type Area, type Route } from '../area.ts'
import { countUnread, type Customer } from '../customers.ts'
import { customerIn, readJson, type Control, type Field } from '../sections.ts'
import type { World } from '../world.ts'
import { crmInbox, sendCrmMessage } from './crm.ts'
import { sendNotice, sendOperatorMessage } from './notifications.ts'
import { devicesOf, sendPush } from './pushes.ts'

/** `entered` gives the text of a field, empty when there is none. */
type Sender = (world: World, customer: Customer, entered: (name: string) => string) => void

/**
 * A new kind of message needs an entry here and a control with the same name.
 */
const senders: Readonly<Record<string, Sender>> = {
  operator: (world, customer, entered) =>
    sendOperatorMessage(world, customer, { title: entered('title'), message: entered('text') }),
  // The panel's "push" and "silent" go out in capitals here, as PUSH and SILENT.
  notice: (world, customer, entered) =>
    sendNotice(world, customer, {
      type: 'ALCR_NOTIFICATION',
      displayType: entered('display').toUpperCase(),
      title: entered('title'),
      message: entered('text'),
      ctaButtonText: 'Open',
      ctaButtonLink: entered('link'),
      imageUrl: null,
    }),
  // Whatever is not "push" counts as silent, an empty field included.
  crm: (world, customer, entered) =>
    sendCrmMessage(world, customer, {
      DisplayType: entered('display') === 'push' ? 'push' : 'silent',
      Title: entered('title'),
      Message: entered('text'),
      CTAButtonText: 'Open',
      CTAButtonLink: entered('link'),
      CTAButton2Text: 'Later',
    }),
  // The amounts are fixed and no field is read; only the currency follows the customer.
  bonus: (world, customer) =>
    sendNotice(world, customer, {
      type: 'CBC_BONUS_ACTIVATED',
      amount: 3000,
      depositAmount: 5000,
      depositTransferAmount: 3000,
      currency: customer.currency,
      categoryId: 'choice',
      actionUrl: 'pick-your-bonus',
      promoName: null,
    }),
  push(world, customer, entered) {
    // Without a device there is nowhere to send the push, so the operator is told so and nothing
    // is sent.
    if (devicesOf(world, customer).length === 0) throw new Refusal('NO_DEVICE', 'No window of theirs takes pushes.')
    sendPush(world, customer, {
      event: entered('event'),
      data: { message: entered('text'), redirectUri: entered('link') },
    })
  },
}

/**
 * Reads the body once and wraps it in `entered`, so that senders need not care about absent
 * fields.
 */
const send: Route = async (call) => {
  const told = await readJson(call)
  // A number, an object or a missing field reads as empty text.
  const entered = (name: string) => (typeof told[name] === 'string' ? told[name] : '')
  const kind = entered('kind')
  // Looks at the table's own keys only; a plain lookup would also find inherited names such as
  // "toString".
  if (!Object.hasOwn(senders, kind)) throw new Refusal('WRONG_VALUE', 'There is no such kind of message.')
  senders[kind]?.(call.world, customerIn(told, call.world), entered)
}

/**
 * Turns a map of values and texts into a field with options: `{ push: 'as a pop-up' }` becomes one
 * option with the value "push" and the label "as a pop-up".
 */
const choice = (name: string, label: string, choices: Record<string, string>): Field => ({
  name,
  label,
  choices: Object.entries(choices).map(([value, text]) => ({ value, label: text })),
})

/**
 * These fields are shared by several controls; their names are the ones that the senders ask
 * `entered` for.
 */
const title: Field = { name: 'title', label: 'Title', value: 'News for you' }
const text: Field = { name: 'text', label: 'Text', value: 'The <a href="/live">match</a> is about to start.' }
const link: Field = { name: 'link', label: 'Link', value: '/live' }
const display = choice('display', 'Shown', { push: 'as a pop-up', silent: 'in the inbox only' })
/**
 * The keys go into the push unchanged as its `event`; the texts are only for the panel.
 */
const event = choice('event', 'It is', {
  click: 'tapped',
  background: 'tapped in the background',
  message: 'not tapped',
})

function controlsFor({ customers }: World): Control[] {
  // Built from the present customers at each view. The login serves as both value and label, and
  // every control that sends puts this field first.
  const to = choice('login', 'To', Object.fromEntries(customers.all.map(({ login }) => [login, login])))
  // `kind` travels as a fixed value beside what is typed into the fields.
  const control = (label: string, kind: string, ...fields: Field[]): Control => ({
    label,
    call: 'POST /backend/messages',
    values: { kind },
    fields: [to, ...fields],
  })
  // The control that opens the application has no kind and posts nothing; it stands before the
  // push because a push needs a window that takes it.
  return [
    control("Send an operator's message", 'operator', title, text),
    control('Send a notice', 'notice', title, text, link, display),
    control('Send a CRM message', 'crm', title, text, link, display),
    control('Tell of an activated bonus', 'bonus'),
    { label: 'Open the application as a phone that takes pushes', opensApp: '/?pushes' },
    control('Send a push', 'push', link, event),
  ]
}

export default {
  routes: { 'POST /backend/messages': send },
  sections: [
    {
      id: 'messages',
      title: 'Messages',
      order: 60,
      view: ({ world }) => ({
        note: "An operator's message shows within a minute. A customer's first CRM message shows at their next start.",
        controls: controlsFor(world),
        rows: world.customers.all.map((customer) => ({
          id: customer.login,
          title: customer.login,
          lines: [
            `Operators' messages: ${customer.inbox.messages.length}, unread: ${countUnread(customer)}`,
            `Notices: ${customer.inbox.notices.length}, CRM messages: ${crmInbox(customer).messages.length}`,
            `Windows that take pushes: ${devicesOf(world, customer).length}`,
          ],
        })),
      }),
    },
  ],
} satisfies Area
