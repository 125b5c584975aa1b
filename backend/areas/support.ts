/*
 * Serves the help pages, takes in messages to support and opens the live chat. The pages and chat
 * prompts come from one demo file, while letters, opinions and callback requests all pass through
 * receive into the request list of the support desk. The chat queries read the session and that
 * same desk, and the chat routes and operator controls are merged in from the chat modules.
 */
import type {
  Duv2FeedbackRequest,
  FaqCategoryItem,
  FeedbackType,
  GetFAQCategoriesData,
  GetFAQItemsData,
  GetFeedbackTypesData,
  GetLiveChatSettingsData,
  InlineChat,
  RequestCallbackRequest,
  SendFeedbackRequest,
} from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { chatSessionOf, supportDesk } from '../chat/desk.ts'
import { operatorControls, supportSection } from '../chat/panel.ts'
import { chatServiceRoutes } from '../chat/service.ts'

/**
 * The shape expected of the demo file "cms/faq"; the cast in demoOf does not check it. Both FAQ
 * queries read the same categories, one as a tree and one flattened.
 */
interface SupportDemo {
  categories: { urlId: string; title: string; items: (FaqCategoryItem & { id: number })[] }[]
  feedbackTypes: FeedbackType[]
  chatPrompts: Partial<InlineChat>[]
}

/**
 * This address is refused for everybody, so that the refusal can be seen without a second
 * customer.
 */
const takenEmail = 'taken@example.test'
const demoOf = (call: Call) => call.demo<SupportDemo>('cms/faq')

/**
 * Empty, null and undefined lines are dropped, so callers can pass optional input as it is.
 */
function receive({ world, session }: Call, title: string, ...lines: (string | null | undefined)[]) {
  // Added at the front, so the newest request comes first.
  supportDesk(world).requests.unshift({
    title: `${title}, from ${session.customer?.login ?? 'a guest'}`,
    lines: lines.flatMap((line) => line || []),
  })
  return { result: 'OK' }
}

/** Both FAQs, the ways to write to support, and the live chat. */
export default {
  queries: {
    'faq.getCategories': (call: Call): GetFAQCategoriesData => ({ categories: demoOf(call).categories }),

    'faq.getList': (call: Call): GetFAQItemsData => ({
      items: demoOf(call).categories.flatMap((category) =>
        category.items.map(({ id, title, content }) => ({
          id: String(id),
          order: id,
          title,
          text: content,
          categories: [category.title],
        })),
      ),
    }),

    'feedback.getDetails': (call: Call): GetFeedbackTypesData => ({ feedbackTypes: demoOf(call).feedbackTypes }),

    'liveChat.getDetails': ({ session: { customer } }: Call): GetLiveChatSettingsData => ({
      chatEnabled: Boolean(customer),
      chatData: customer
        ? { code: 'zarn', session: chatSessionOf(customer).token, endpoint: '{origin}/live-chat/' }
        : null,
    }),

    'liveChat.getInlineChats': (call: Call) => ({
      items: supportDesk(call.world).arePromptsShown
        ? demoOf(call).chatPrompts.map((prompt) => ({ animations: [], supportTypes: [], ...prompt }))
        : [],
    }),
  },

  mutations: {
    'feedback.send': (call: Call<SendFeedbackRequest>) => {
      const { email, feedbackUniqKey, betId, description } = call.input
      // Without a bet id the expression is itself empty, and receive leaves the line out.
      return receive(call, `Letter on topic ${feedbackUniqKey}`, email, betId && `Bet ${betId}`, description)
    },

    'feedback.sendDuv2Feedback': (call: Call<Duv2FeedbackRequest>) => {
      const { channel, email, rating, body } = call.input
      // An exact comparison: the same address in other capitals finds no owner.
      const owner = call.world.customers.all.find((customer) => customer.email === email)
      // Customers may write under their own address and guests under an unowned one. The test for
      // an empty address matters, because a customer without an e-mail address could otherwise be
      // found as the owner of an empty field.
      if (email === takenEmail || (email && owner && owner !== call.session.customer)) {
        throw new Refusal('EMAIL_ALREADY_EXISTS', {
          ru: 'Эта почта принадлежит другому клиенту',
          en: 'This email address belongs to another customer',
        })
      }
      return receive(call, `Opinion (${channel})`, email, rating, body)
    },

    'callback.request': (call: Call<RequestCallbackRequest>) => {
      const { prefix, suffix } = call.input.phone
      // The account line takes its login from call.customer, while receive reads the session's
      // customer for the title.
      return receive(call, 'Callback', `+${prefix}${suffix}`, `Account ${call.customer.login}`)
    },
  },

  routes: { ...chatServiceRoutes, ...operatorControls },
  sections: [supportSection],
} satisfies Area
