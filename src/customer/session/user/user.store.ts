/*
 * Joins session and account in one store; the account part works on the session's own refs.
 */
import { defineStore } from 'pinia'
import { useAccountPart } from './useAccountPart'
import { useSessionPart } from './useSessionPart'

/** The customer's session and account. */
export const useUserStore = defineStore('user', () => {
  const session = useSessionPart()
  return { ...session, ...useAccountPart(session) }
})
