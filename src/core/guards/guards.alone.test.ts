/*
 * Pins down the answers of the guards, from single values through arrays, records and enumerations
 * to whole objects and JSON schemas, and what the validators write to the console when they
 * refuse. The builders take other guards as arguments, so the simple ones serve here as their
 * parts. Console methods are replaced by spies before a validator runs, and the names of icons are
 * module state that is handed in first and emptied after each test.
 */
import { afterEach, describe, expect, expectTypeOf, it, vi } from 'vitest'
import {
  enumValueGuard,
  enumValueTypeGuard,
  getIconNameByPrefix,
  isArrayOf,
  isEmpty,
  isIconNameValue,
  isNil,
  isNotNull,
  isNull,
  isNumber,
  isObject,
  isOptionalIconNameValue,
  isOptionalNumber,
  isRecordOf,
  isString,
  isUndefined,
  isValidObject,
  isValidObjectStrict,
  provideIconNames,
} from '.'
import { findSchemaErrors, isValidByJsonSchema } from './isValidByJsonSchema'

/**
 * An instance has no own fields, just like {}, yet isEmpty must tell them apart.
 */
class Bare {}

// The edges to remember: NaN is no number but Infinity is, arrays are objects but functions are
// not, and isNotNull lets undefined through.
it.each([
  [isNumber, NaN, false],
  [isNumber, Infinity, true],
  [isOptionalNumber, undefined, true],
  [isOptionalNumber, null, false],
  [isNotNull, undefined, true],
  [isNil, undefined, true],
  [isUndefined, null, false],
  [isObject, [], true],
  [isObject, null, false],
  [isObject, isObject, false],
])('%o of %o is %s', (guard, value, answer) => {
  expect(guard(value)).toBe(answer)
})

it.each([
  [undefined, true],
  [null, true],
  ['', true],
  [{}, true],
  [Object.create(null), true],
  [[], true],
  [new Map(), true],
  [{ length: 0 }, true],
  [new Bare(), false],
  [() => undefined, false],
  [0, false],
  [false, false],
  ['text', false],
  [[0], false],
  [new Set([1]), false],
])('isEmpty of %o is %s', (value, answer) => {
  expect(isEmpty(value)).toBe(answer)
})

it('tests each item and each field', () => {
  expect(isArrayOf(isString, ['a', 1])).toBe(false)
  expect(isArrayOf(isString, [])).toBe(true)
  expect(isRecordOf([isString], { a: 'a', b: 1 })).toBe(false)
  expect(isRecordOf([isString, isNumber], { a: 'a', b: 1 })).toBe(true)
  expect(isRecordOf([isString], {})).toBe(true)
  // An array passes as a record because isObject accepts arrays and Object.values then yields the
  // items.
  expect(isRecordOf([isString], ['a'])).toBe(true)
})

describe('enumerations', () => {
  enum Side {
    BACK = 'back',
    LAY = 'lay',
  }
  // At run time this object also holds "100": "HIGH" and "-100": "LOW". valuesOf drops such an
  // entry because looking up its value, "HIGH", gives back the number of its key, 100.
  enum Priority {
    HIGH = 100,
    LOW = -100,
  }

  it.each([
    { name: 'a member', value: 'lay', member: true, sameType: true },
    { name: 'a new text', value: 'draw', member: false, sameType: true },
    { name: "a member's key", value: 'LAY', member: false, sameType: true },
    { name: 'a number', value: 1, member: false, sameType: false },
  ])('of texts: $name', ({ value, member, sameType }) => {
    expect(enumValueGuard(Side)(value)).toBe(member)
    expect(enumValueTypeGuard(Side)(value)).toBe(sameType)
  })

  it('of numbers: the names of the members are no values', () => {
    // The set compares without conversion, so the text "100" does not match the member 100.
    expect([100, -100, 1, 'HIGH', '100'].map(enumValueGuard(Priority))).toEqual([true, true, false, false, false])
    // Integer keys such as "100" are listed first, so without the filter in valuesOf the first
    // value would be "HIGH" and the guard would ask for strings.
    expect([100, 1, 'HIGH'].map(enumValueTypeGuard(Priority))).toEqual([true, true, false])
  })
})

describe('validators of objects', () => {
  function watchConsole() {
    const silence = () => undefined
    return {
      group: vi.spyOn(console, 'groupCollapsed').mockImplementation(silence),
      line: vi.spyOn(console, 'log').mockImplementation(silence),
      warning: vi.spyOn(console, 'warn').mockImplementation(silence),
      error: vi.spyOn(console, 'error').mockImplementation(silence),
    }
  }

  it('lets unnamed fields and any passing guard through', () => {
    // Declared unknown so that the types checked below can come only from the guard.
    const value: unknown = { a: 'a', b: 1 }
    expect(isValidObject(value, { a: isString })).toBe(true)
    expect(isValidObject({ a: null }, { a: [isString, isNull] })).toBe(true)
    if (isValidObject(value, { a: isString, b: [isNumber, isNull] })) {
      // These two lines are checked by the type checker; at run time they prove nothing.
      expectTypeOf(value.a).toEqualTypeOf<string>()
      expectTypeOf(value.b).toEqualTypeOf<number | null>()
    }
  })

  it('names the first failing field', () => {
    const { group, line } = watchConsole()
    const target = { a: 1, b: 2 }
    // Field b fails as well, but the validator stops at a, so one group is written.
    expect(isValidObject(target, { a: isString, b: isString })).toBe(false)
    expect(group.mock.calls).toEqual([['All guards failed for key=a']])
    expect(line.mock.calls).toEqual([
      ['key', 'a'],
      ['value', 1],
      ['target', target],
      ['guard', isString],
    ])
  })

  it('refuses unnamed fields when strict', () => {
    const { warning, group } = watchConsole()
    expect(isValidObjectStrict({ a: 'a', b: 1, c: 2 }, { a: [isString] })).toBe(false)
    expect(warning.mock.calls).toEqual([['Unexpected key:', 'b', 'c']])
    expect(isValidObjectStrict({}, { a: [isString] })).toBe(false)
    // Only the second call wrote a group: unexpected keys end the first check with the warning
    // alone. A missing field is reported with the value undefined.
    expect(group.mock.calls).toEqual([['Invalid field', 'a', undefined]])
  })

  it('needs all guards of one alternative', () => {
    // The outer list means "one of these", an inner list "all of these". So a is either a string
    // that is not null, or absent; null fits neither.
    const guards = { a: [[isString, isNotNull], isUndefined] }
    expect(isValidObjectStrict({}, guards)).toBe(true)
    expect(isValidObjectStrict({ a: 'a' }, guards)).toBe(true)
    expect(isValidObjectStrict({ a: null }, guards, true)).toBe(false)
  })

  const schema = { type: 'object', required: ['code'], properties: { code: { type: 'string' } } }

  it('checks by a schema', () => {
    const { error } = watchConsole()
    expect(isValidByJsonSchema({ code: 'ru' }, schema)).toBe(true)
    expect(error).not.toHaveBeenCalled()
    expect(isValidByJsonSchema({}, schema)).toBe(false)
    expect(error.mock.calls).toEqual([['invalid input', [expect.objectContaining({ argument: 'code' })]]])
    expect(isValidByJsonSchema(undefined, schema, true)).toBe(false)
    // A reference that leads nowhere makes the answer false instead of throwing.
    expect(isValidByJsonSchema({}, { $ref: 'nowhere' }, true)).toBe(false)
  })

  it('checks by a schema with references where the engine resolves nothing against a scheme of its own', () => {
    const OwnUrl = URL
    // Stands in for an engine whose URL resolves a relative address only against an http or https
    // base and throws for a base with another scheme. A validator that resolves
    // "#/definitions/text" against such a base would fail here.
    vi.stubGlobal(
      'URL',
      class extends OwnUrl {
        constructor(address: string | URL, base?: string | URL) {
          const isAbsolute = /^https?:/.test(String(address))
          if (!isAbsolute && !/^https?:/.test(String(base))) throw new TypeError('Invalid URL')
          super(address, isAbsolute ? undefined : base)
        }
      },
    )
    const referring = { definitions: { text: { type: 'string' } }, items: { $ref: '#/definitions/text' } }
    expect(isValidByJsonSchema(['a'], referring, true)).toBe(true)
    // Calls the finder directly, since false alone could also come from a reference that was not
    // resolved; one wrong item must give exactly one error.
    expect(findSchemaErrors([1], referring)).toHaveLength(1)
  })

  it.each([undefined, null, 'text', {}, { a: 1 }, { b: 1 }])('writes nothing about %o when silent', (value) => {
    const spies = watchConsole()
    // The silent switch is a field of an options object here, but a plain third argument in the
    // two calls below.
    isValidObject(value, { a: isString }, { silent: true })
    isValidObjectStrict(value, { a: [isString] }, true)
    isValidByJsonSchema(value, schema, true)
    for (const spy of Object.values(spies)) expect(spy).not.toHaveBeenCalled()
  })
})

describe('names of icons', () => {
  // The names live in the module, so without this reset they would leak into whatever runs next.
  afterEach(() => provideIconNames({}))

  it('finds only what the kit has', () => {
    provideIconNames({ COIN_RUB: 'coin-rub', CROSS: 'cross' })
    // The key is built as "coin_rub" and put in upper case, which gives COIN_RUB; "XAU" gives
    // COIN_XAU, which was not provided.
    expect(getIconNameByPrefix({ prefix: 'coin', name: 'rub' })).toBe('coin-rub')
    expect(getIconNameByPrefix({ prefix: 'coin', name: 'XAU' })).toBeUndefined()
    // "CROSS" is a key of the table, and only values count as names.
    expect(['cross', 'CROSS', '', undefined, null].map((value) => isIconNameValue(value))).toEqual([
      true,
      false,
      false,
      false,
      false,
    ])
    // Optional admits the empty string and undefined, but not null.
    expect(['cross', '', undefined, null, 'x'].map((value) => isOptionalIconNameValue(value))).toEqual([
      true,
      true,
      true,
      false,
      false,
    ])
  })
})
