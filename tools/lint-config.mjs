// Writes .oxlintrc.json: the general rules, and the direction in which imports run.
// Each room may use the rooms below it; the table is the only place that knows their order.
import { writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

/**
 * These folders form one room, so they may import from each other; only the shell above them is
 * closed to them.
 */
const subjects = [
  'customer',
  'sportline',
  'slip',
  'payments',
  'casino',
  'identification',
  'bonuses',
  'history',
  'support',
  'affiliate',
  'content',
]
/** From the ground up. */
const rooms = [
  {
    name: 'the ground',
    folders: ['errors', 'logging', 'bus', 'guards', 'storage', 'env', 'async', 'utils', 'routing'].map(
      (name) => `core/${name}`,
    ),
  },
  {
    name: 'the phone',
    folders: ['plugins', 'prepare', 'links', 'keystore', 'phone', 'browser', 'push'].map((name) => `device/${name}`),
  },
  { name: 'the server API', folders: ['api'] },
  { name: 'application state', folders: ['core/stores', 'core/i18n', 'core/ui-state', 'core/composables'] },
  { name: 'the UI kit', folders: ['ui-kit'] },
  { name: 'forms', folders: ['forms'] },
  {
    name: 'the subjects',
    folders: [
      ...subjects,
      ...['domains', 'update', 'analytics', 'attribution', 'store', 'devtools'].map((name) => `device/${name}`),
    ],
  },
  { name: 'the shell', folders: ['shell'] },
]

const importsOf = (folders) => folders.flatMap((folder) => [`@/${folder}`, `@/${folder}/**`, `**/${folder}/**`])
const overrides = rooms.slice(0, -1).map(({ name, folders }, level) => ({
  files: folders.map((folder) => `src/${folder}/**`),
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            group: [
              ...importsOf(rooms.slice(level + 1).flatMap((room) => room.folders)),
              // Some folders share a name: "content" is a subject, and a part of the kit.
              ...rooms.slice(0, level + 1).flatMap((room) => room.folders.map((folder) => `!@/${folder}/**`)),
            ],
            message: `Imports run downwards: ${name} cannot use a room above. Declare a port here and fill it from there.`,
          },
        ],
      },
    ],
  },
}))

/**
 * The two categories switch on whole groups of rules as errors, and the list below adds to them or
 * takes away. With `null: 'ignore'`, `== null` stays allowed as a test for both null and
 * undefined. With `checksVoidReturn` off, an async function may be given where a callback without
 * a result is expected.
 */
const config = {
  $schema: './node_modules/oxlint/configuration_schema.json',
  plugins: ['typescript', 'import', 'vue', 'unicorn', 'oxc', 'promise', 'vitest'],
  categories: { correctness: 'error', suspicious: 'error' },
  env: { browser: true, es2022: true },
  ignorePatterns: ['dist', 'src/api/generated', 'www'],
  rules: {
    'import/no-cycle': 'error',
    'typescript/no-explicit-any': 'error',
    'typescript/consistent-type-imports': 'error',
    'typescript/no-floating-promises': 'error',
    'typescript/no-misused-promises': ['error', { checksVoidReturn: false }],
    'no-var': 'error',
    'prefer-const': 'error',
    eqeqeq: ['error', 'always', { null: 'ignore' }],

    // These see faults where this code base has none.
    'import/no-unassigned-import': 'off',
    'import/no-named-as-default-member': 'off',
    'unicorn/no-array-sort': 'off',
    'unicorn/no-array-reverse': 'off',
    'unicorn/consistent-function-scoping': 'off',
    'typescript/no-unsafe-type-assertion': 'off',
    'typescript/no-unnecessary-type-arguments': 'off',
    'typescript/no-unnecessary-type-parameters': 'off',
    'typescript/consistent-return': 'off',
    'typescript/no-extraneous-class': 'off',
    'typescript/unbound-method': 'off',
    'no-shadow': 'off',
    'no-underscore-dangle': 'off',
    'no-await-in-loop': 'off',
    'vitest/require-mock-type-parameters': 'off',
    'vitest/no-conditional-tests': 'off',
    'vitest/no-standalone-expect': 'off',
  },
  overrides,
}
// Replaces the whole file, so a rule changed there by hand lasts only until the next run. The path
// starts from this script, not from the current folder.
writeFileSync(fileURLToPath(new URL('../.oxlintrc.json', import.meta.url)), `${JSON.stringify(config, null, 2)}\n`)
