import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import { useIdentityStore } from './identity.store'

it('asks the phone for its id until it has given one', async () => {
  vi.spyOn(logger, 'info').mockReturnValue()
  const answers: string[] = []
  for (const id of ['', 'first', 'second']) {
    vi.stubGlobal('phonePlugins', { uniqueDeviceId: Promise.resolve(id) })
    answers.push(await useIdentityStore().getDeviceFingerprint())
  }
  expect(answers).toEqual(['', 'first', 'first'])
})
