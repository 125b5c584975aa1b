/*
 * Builds the requests to the outside CRM and checks the shape of each answer. Every call goes
 * through ask, which sets the fixed options, and all but the one for the configuration also
 * through askWith, which adds the host and the token. The configuration has to come first, since
 * its fusionUrl is the host of the other calls, and the login next, since its AuthToken is what
 * the later ones need. The client keeps neither: the caller passes both in with each call.
 */
import { RestClient, type RestRequestOptions } from '@/api/client'
import {
  arrayOfGuard,
  isArrayOfStrings,
  isBoolean,
  isNil,
  isNull,
  isNumber,
  isString,
  isUndefined,
  isValidObject,
  type Guard,
  type GuardMap,
} from '@/core/guards'
import { isCrmMessage } from './crmMessage'

export interface CrmConfiguration {
  readonly fusionUrl: string
  readonly pusherKey: string
  readonly pusherRegion: string
}

/** Where the CRM is, and the token that it wants: the customer's own for the login, the login's for all else. */
export interface CrmAccess {
  readonly fusionUrl: string
  readonly token: string
}

interface Envelope<Data> {
  readonly Data?: Data
  readonly Success: boolean
}

interface CrmLogin {
  readonly User: { readonly UserId: number }
  readonly Authentication: { readonly AuthToken: string }
}

const defaultTimeout = 15_000

/** Silent, since the guard would print tokens. */
const shapeOf =
  <Shape>(guards: GuardMap) =>
  (value: unknown): value is Shape =>
    isValidObject(value, guards, { silent: true })

/**
 * Data may be left out, so a refusal without it still has a valid shape and the caller can go by
 * Success.
 */
const envelopeOf = <Data>(isData: Guard<Data>) =>
  shapeOf<Envelope<Data>>({ Data: [isUndefined, isData], Success: isBoolean, Errors: [isNull, isArrayOfStrings] })

const isConfiguration = shapeOf<CrmConfiguration>({ fusionUrl: isString, pusherKey: isString, pusherRegion: isString })
const isLogin = envelopeOf(
  shapeOf<CrmLogin>({ User: shapeOf({ UserId: isNumber }), Authentication: shapeOf({ AuthToken: isString }) }),
)
const isList = envelopeOf(arrayOfGuard(isCrmMessage))
const isReceipt = envelopeOf((value) => isNil(value) || isBoolean(value))

/** The calls of the outside CRM. None shows anything to the customer, and none carries the application's headers. */
export function createCrmClient(getTimeout: () => number | null | undefined) {
  const client = new RestClient({ baseUrl: '', origin: '', method: 'POST', credentials: 'same-origin' })

  // The caller's options are spread first, so they cannot undo the three set here. The timeout is
  // read anew for each request; null, undefined and 0 all give 15_000.
  const ask = <Answer>(options: RestRequestOptions<Answer>) =>
    client.request<Answer>({
      ...options,
      silent: true,
      notAddBaseHeaders: true,
      requestTimeout: getTimeout() || defaultTimeout,
    })

  // Host and path are joined with nothing in between. The token is set after the call's own
  // headers, so it wins over one of the same name.
  const askWith = <Answer>({ fusionUrl, token }: CrmAccess, options: RestRequestOptions<Answer>) =>
    ask({ ...options, endpoint: fusionUrl + options.endpoint, headers: { ...options.headers, authtoken: token } })

  return {
    getConfiguration: (address: string) => ask({ endpoint: address, method: 'GET', guard: isConfiguration }),
    logIn: (access: CrmAccess) => askWith(access, { endpoint: '/Platform/LoginAuthToken', guard: isLogin }),
    getMessages: (access: CrmAccess) =>
      askWith(access, {
        endpoint: '/Notifications/v2/user-notifications',
        method: 'GET',
        query: { 'unread-only': false, 'inbox-only': false },
        guard: isList,
      }),
    markAsRead: (access: CrmAccess, id: number) =>
      askWith(access, {
        endpoint: '/Notifications/MarkNotificationAsRead',
        headers: { 'content-type': 'application/json' },
        data: { MessageId: id },
        guard: isReceipt,
      }),
    delete: (access: CrmAccess, id: number) =>
      askWith(access, { endpoint: `/Notifications/v2/user-notification/${id}`, method: 'DELETE', guard: isReceipt }),
  }
}
