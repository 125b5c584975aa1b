/*
 * Gives tests the three message sources without a server: API operations are stubbed, the CRM's
 * HTTP calls meet a replaced global fetch, and its realtime connection has its connect method
 * mocked. The builders make single messages, which the default answers use. A test calls
 * stubMessageSources first, may then replace entries of operations or crm, and logs in with
 * logInWith. Afterwards it reads sent and crmCalls to see what was requested, or uses announce to
 * play a push.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { json } from '@/api/client/testing/fakeServer'
import { resetRootStore } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { resetEventsBus, useEventsBus } from '@/core/bus'
import { useCustomerDataStore } from '@/customer/session'
import type { CustomerData } from '@/api'
import { onTestFinished, vi } from 'vitest'
import type { CrmMessage } from '../../crm/crmMessage'
import { FastTrackRealtimeConnection } from '../../crm/FastTrackRealtimeConnection'

/** All three are from the same moment. */
export const moment = Date.parse('2024-03-05T10:20:00Z')

export const operatorMessage = (id: number, status = 0) => ({ id, status, title: 'Hi', timestampCreation: moment })

export const notice = (id: string, more = {}) => ({
  id,
  type: 'ALCR_NOTIFICATION',
  displayType: 'SILENT',
  timestamp: '2024-03-05T10:20:00Z',
  isRead: false,
  isDelivered: true,
  ...more,
})

/**
 * The user id is the one in the login answer below. The date text names no zone, so it is the same
 * moment as the others only when read as UTC.
 */
export const crmMessage = (MessageId: number, more: Partial<CrmMessage> = {}): CrmMessage => ({
  MessageId,
  UserId: 7,
  Event: 'inbox',
  Title: `CRM ${MessageId}`,
  Message: '',
  IsRead: false,
  DisplayType: 'silent',
  Date: '2024-03-05 10:20:00',
  ...more,
})

export const crmAnswer = (Data: unknown, Success = true) => ({ Data, Success, Errors: null })

export function logInWith(fastTrackToken: string | null) {
  // The token is set before the login flag, so that it is there for whatever reacts to the login.
  // The cast hides that all other customer fields are missing.
  useCustomerDataStore().setCustomerData({ fastTrackToken } as CustomerData)
  useAuthStore().setLoggedIn(true)
}

/** Three sources with one unread message each, all under the id 1. A test replaces the answers that it cares about. */
export function stubMessageSources() {
  const forgetListeners = () => {
    resetRootStore()
    resetEventsBus()
  }
  forgetListeners()
  // The same reset runs again when the test is over, so nothing stays behind for the next one.
  onTestFinished(forgetListeners)
  useEventsBus().initialize()

  // With never as the type of the options, a handler may declare whichever options type it needs.
  type Answer = (options: never, silent: boolean) => unknown
  const done: Answer = () => ({ result: 'OK' })
  const { calls, operations } = stubOperations<Record<string, Answer>>({
    getCustomerNotificationsCount: () => ({ unreadMessagesCount: 1 }),
    getCustomerNotifications: () => ({ allOperatorMessages: [operatorMessage(1)] }),
    getNotifications: () => ({ items: [notice('1')], next: null }),
    doReadCustomerNotification: done,
    removeCustomerMessage: done,
    doMarkNotification: done,
    doMarkAsClicked: done,
    doDeleteNotification: done,
    getSiteConfigSettings: () => ({}),
  })

  const crm: Record<'configuration' | 'login' | 'list' | 'change', (token: string | undefined) => unknown> = {
    configuration: () => ({ fusionUrl: 'https://crm.example', pusherKey: 'key', pusherRegion: 'eu' }),
    // The answer carries the token it was asked with, so "abc" gives "login of abc" and a test can
    // tell which login a later call belongs to.
    login: (token) => crmAnswer({ User: { UserId: 7 }, Authentication: { AuthToken: `login of ${token}` } }),
    list: () => crmAnswer([crmMessage(1)]),
    change: () => crmAnswer(true),
  }
  const crmCalls: { call: string; token: string | undefined }[] = []
  const paths = { '/config': 'configuration', LoginAuthToken: 'login', 'user-notifications': 'list' } as const
  vi.stubGlobal('fetch', async (address: string, { headers }: { headers: Record<string, string> }) => {
    // The first fragment found in the address decides; an address with none of them counts as a
    // change.
    const call = Object.entries(paths).find(([path]) => address.includes(path))?.[1] ?? 'change'
    // Recorded before the answer is awaited, so a test can see a call whose answer it still holds
    // back.
    crmCalls.push({ call, token: headers['authtoken'] })
    // The handler is looked up at each call, so one replaced in mid-test takes effect, and it may
    // return a promise.
    return json(await crm[call](headers['authtoken']))
  })
  vi.spyOn(useSiteConfigStore(), 'fastTrackBlock', 'get').mockReturnValue({
    notificationsConfigApiUrl: 'https://crm.example/config',
    brandId: '1',
    brandName: 'zarn',
    requestTimeout: null,
    modalsShowTimeout: null,
  })
  const connect = vi.spyOn(FastTrackRealtimeConnection.prototype, 'connect').mockResolvedValue()
  // Hands the payload to the callback of the latest connect; before the first connect it does
  // nothing.
  const announce = (payload: unknown) => connect.mock.lastCall?.[0].onNewPusherMessage(payload)
  const sent = (name: string) => calls.filter((call) => call.name === name).map(({ options }) => options)

  return { operations, sent, crm, crmCalls, connect, announce }
}
