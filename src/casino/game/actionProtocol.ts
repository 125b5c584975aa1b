import { isObject, isString } from '@/core/guards'

export type GameWish = { to: 'lobby' } | { to: 'game'; gameId: string }

/** What the exit page and the start-up script post. The address in it is the game's word, and is not followed. */
export const isExitMessage = (data: unknown) => isObject(data) && data['type'] === 'game:exit'

/** Where a game wants to lead the customer. */
export function readGameWish(data: unknown): GameWish | undefined {
  if (!isObject(data)) return undefined
  if (data['action'] === 'game.location') return { to: 'lobby' }
  const target = data['value'] || data['payload']
  if (data['action'] !== 'game.navigate' || !isString(target) || target === '') return undefined
  return target === 'lobby' ? { to: 'lobby' } : { to: 'game', gameId: target }
}
