import { noop } from '@/core/async'

/** The frame asks for them as soon as it stands; until then their code can be on its way. */
export function preloadVisitorParts(isLoggedIn: boolean): void {
  const parts = isLoggedIn ? import('./customerParts') : import('./controllers/GuestAppController.vue')
  parts.catch(noop)
}
