import type { IdentState } from '@/api'
import type { Demo, Text } from './demo.ts'
import { createInbox, type Inbox, type InboxTemplates } from './inbox.ts'
import type { Limits, SelfExclusion } from './limits.ts'

export interface OpenBetRecipe {
  betType: 'SINGLE' | 'EXPRESS' | 'SYSTEM'
  /** "2/3". */
  system?: string
  line: 'PREMATCH' | 'LIVE' | 'OUTRIGHT'
  /** One leg in each. */
  leagues: number[]
  stake: number
  isEnabledForCashout: boolean
}

/** What demo/customers.json says of one customer, the defaults filled in. More members: see the file. */
export interface CustomerRecipe {
  login: string
  phone: string
  email: string
  special: Text
  currency: string
  balance: number
  balanceChanged: number
  bonusBalances: { CBC: number; SBC: number }
  pinCode: { code: string; askedAtLogin: boolean } | null
  twoFactor: { secret: string; reserveKeys: string[] } | null
  captchaAtEveryLogin: boolean
  cashback: boolean
  inLoyaltyProgramme: boolean
  points: number
  bonuses: string[]
  wagers: string[]
  /** The action URLs of the promotions that the customer has joined. */
  promotions: string[]
  openBets: OpenBetRecipe[]
  betLimits: Limits
  depositLimits: Limits
  selfExclusion: SelfExclusion
  /** How many of the demonstration cards. */
  savedCards: number
  withdrawalError: string | null
  /** Recipes of past operations, each read by the area that its `objectType` belongs to. */
  history: { objectType: string }[]
  historyUntil: number
  favouriteLeagues: number[]
  /** How many. */
  favouriteEvents: number
  /** The login of the customer whose invitation this one has followed. */
  invitedBy?: string | null
  /** How many friends of the past, besides the customers who name this one as `invitedBy`. */
  invitedFriends?: number
  operatorMessages: number
  notices: number
  identification: Partial<IdentState>
  consents: Record<string, boolean>
  pushSettings: Record<string, boolean>
  /** The customer's record as the client reads it; a text may still hold both languages. */
  data: Record<string, unknown>
}

/** A customer as long as the back end runs: begins as the recipe says and changes with what is done. */
export interface Customer extends CustomerRecipe {
  password: string
  /** The biometric logins that the customer's phones have set up: device and its secret. */
  readonly inbox: Inbox
  readonly fingerprints: Map<string, string>
  hadPinCode: boolean
  wrongPins: number
  pinBannedUntil: number
}

interface CustomersFile extends InboxTemplates {
  password: string
  defaults: CustomerRecipe
  customers: Partial<CustomerRecipe>[]
}

const newcomerLogin = '1000006'

export class Customers {
  readonly all: Customer[] = []
  private readonly file: CustomersFile

  constructor(
    demo: Demo,
    now: number,
    private readonly onBalance: (customer: Customer) => void,
  ) {
    this.file = demo.file<CustomersFile>('customers')
    for (const own of this.file.customers) this.add(own, now)
  }

  /** Somebody who has just registered: like the ready-made newcomer, under the next free number. */
  register(own: Pick<Customer, 'phone' | 'email' | 'password'>, now: number): Customer {
    const newcomer = this.file.customers.find(({ login }) => login === newcomerLogin)
    const login = String(Math.max(...this.all.map((customer) => Number(customer.login))) + 1)
    const special = { ru: 'Только что зарегистрировался', en: 'Has just signed up' }
    const data = { ...newcomer?.data, fullName: '', city: '' }
    const past = { registered: now, balanceChanged: now, invitedBy: null, operatorMessages: 0 }
    return Object.assign(this.add({ ...newcomer, ...past, login, special, data }, now), own)
  }

  private add(own: Partial<CustomerRecipe>, now: number): Customer {
    const recipe = structuredClone(withDefaults(this.file.defaults, own))
    const customer: Customer = {
      ...recipe,
      password: this.file.password,
      inbox: createInbox({ notices: recipe.notices, messages: recipe.operatorMessages }, this.file, now),
      fingerprints: new Map(),
      hadPinCode: recipe.pinCode !== null,
      wrongPins: 0,
      pinBannedUntil: 0,
    }
    this.all.push(customer)
    return customer
  }

  find(login: string): Customer | undefined {
    return this.all.find((customer) => customer.login === login)
  }

  /** Finds a customer by what people type into the login form: account number, e-mail address or phone. */
  findByName(name: string): Customer | undefined {
    const typed = name.trim().toLowerCase()
    if (typed.includes('@')) return this.all.find(({ email }) => email.toLowerCase() === typed)
    const digits = typed.replace(/[\s()+-]/g, '')
    const phone = `+7${digits.slice(-10)}`
    return this.all.find((customer) => customer.login === digits || (digits.length >= 10 && customer.phone === phone))
  }

  /** The one way to move a customer's money: the new balance gets a later time stamp and is pushed. */
  changeBalance(customer: Customer, amount: number, now: number): void {
    customer.balance = Math.round((customer.balance + amount) * 100) / 100
    // Clients drop a balance whose time stamp is not later than the one they hold.
    customer.balanceChanged = Math.max(now, customer.balanceChanged + 1)
    this.onBalance(customer)
  }
}

function withDefaults<Recipe>(defaults: Recipe, recipe: Partial<Recipe>): Recipe {
  const data = { ...(defaults as { data: object }).data, ...(recipe as { data?: object }).data }
  return { ...defaults, ...recipe, data }
}

export function countUnread({ inbox }: Customer): number {
  return inbox.messages.filter(({ status }) => status !== 1).length
}
