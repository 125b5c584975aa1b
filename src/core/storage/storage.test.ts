import { beforeEach, expect, it, vi } from 'vitest'
import {
  disableFormValidation,
  enableFormValidation,
  isFormValidationDisabled,
  localStorageManager,
  LocalStorageManager,
  MemoryStorage,
} from '.'
import { createStorageTest } from './isLocalStorageAvailable'

/** Has room for so many code units of values, as a full phone has. */
class SmallStorage extends MemoryStorage {
  constructor(private readonly room: number) {
    super()
  }

  override setItem(key: string, value: string): void {
    let used = value.length - (this.getItem(key)?.length ?? 0)
    for (let index = 0; index < this.length; index++) used += this.getItem(this.key(index)!)?.length ?? 0
    if (used > this.room) throw new DOMException('full', 'QuotaExceededError')
    super.setItem(key, value)
  }
}

const logError = vi.fn()
beforeEach(() => logError.mockClear())

function manage(device: MemoryStorage, isDeviceUsable = true) {
  return new LocalStorageManager({ device, isDeviceUsable, logError })
}
const keysOf = (storage: MemoryStorage) => Array.from({ length: storage.length }, (_, index) => storage.key(index))

it("keeps values on the device's storage", () => {
  localStorageManager.setItem('lang', 'ru_RU')
  expect(localStorage.getItem('lang')).toBe('ru_RU')
  localStorageManager.removeItem('lang')
  expect(localStorageManager.getItem('lang')).toBeNull()
})

it('gives up the largest value once, and tells neither values', () => {
  const device = new SmallStorage(25)
  const manager = manage(device)
  manager.setItem('a', '12345')
  manager.setItem('b', 'secret-99')
  manager.setItem('c', 'secret-99')
  manager.setItem('d', '123456789')
  expect(keysOf(device)).toEqual(['a', 'c', 'd'])
  expect(logError.mock.calls).toEqual([['localStorageManager: largestKey=b, length=9']])

  manager.setItem('e', 'secret-99')
  expect(keysOf(device)).toEqual(['a', 'c', 'd'])
  expect(logError.mock.calls.slice(1)).toEqual([
    ['localStorageManager: unable to save the value', { e: 9, error: expect.any(DOMException) }],
  ])
})

it('reports a value that no room can be made for once', () => {
  const manager = manage(new SmallStorage(5))
  manager.setItem('a', 'too long')
  expect(logError.mock.calls.map(([text]) => text as string)).toEqual([
    'localStorageManager: largestKey=, length=0',
    'localStorageManager: unable to save the value',
  ])
})

it('gives nothing up for a failure that room cannot mend', () => {
  const device = new MemoryStorage()
  const manager = manage(device)
  manager.setItem('a', '1')
  vi.spyOn(device, 'setItem').mockImplementation(() => {
    throw new DOMException('no', 'SecurityError')
  })
  expect(() => manager.setItem('b', '2')).not.toThrow()
  expect(keysOf(device)).toEqual(['a'])
  expect(logError).toHaveBeenCalledTimes(1)
})

it('clears all but the kept keys', () => {
  const device = new MemoryStorage()
  const manager = manage(device)
  for (const key of ['a', 'b', 'c']) manager.setItem(key, key)
  manager.clear(['b', 'missing'])
  expect(keysOf(device)).toEqual(['b'])
  manager.clear()
  expect(manager.length).toBe(0)
})

it("makes room on a device that was full at the start, and keeps the device's kept values", () => {
  const device = new MemoryStorage()
  device.setItem('old', 'x')
  device.setItem('biometrics', 'y')
  const manager = manage(device, false)
  manager.setItem('new', 'z')
  expect(manager.getItem('old')).toBeNull()
  expect(manager.getItem('new')).toBe('z')
  expect(device.getItem('new')).toBeNull()
  expect(logError).not.toHaveBeenCalled()
  manager.clear(['biometrics'])
  expect(manager.length).toBe(0)
  expect(keysOf(device)).toEqual(['biometrics'])
})

it('takes an empty value for none in memory', () => {
  const storage = new MemoryStorage()
  storage.setItem('a', '')
  expect(storage.getItem('a')).toBeNull()
  expect(storage.length).toBe(1)
})

it('asks again only after a storage that threw', () => {
  const full = vi.fn((): Storage => {
    throw new DOMException('off', 'SecurityError')
  })
  const isFullAvailable = createStorageTest(full)
  expect(isFullAvailable()).toBe(false)
  full.mockReturnValue(localStorage)
  expect(isFullAvailable()).toBe(true)
  expect(isFullAvailable()).toBe(true)
  expect(full).toHaveBeenCalledTimes(2)
  expect(localStorage.length).toBe(0)

  const absent = vi.fn(() => null)
  const isAbsentAvailable = createStorageTest(absent)
  expect(isAbsentAvailable()).toBe(false)
  expect(isAbsentAvailable()).toBe(false)
  expect(absent).toHaveBeenCalledTimes(1)
})

it('switches the validation of forms', () => {
  disableFormValidation()
  expect(isFormValidationDisabled()).toBe(true)
  enableFormValidation()
  expect(isFormValidationDisabled()).toBe(false)
})
