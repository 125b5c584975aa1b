// The general rules, and the direction in which imports run. The two tables below are the only place that knows it.
import { readdirSync } from 'node:fs'

/**
 * Lists the direct subfolders of a folder in src, as paths relative to src: 'core' gives
 * 'core/app' and its neighbours, an empty parent gives 'core' itself. Loose files are left out.
 */
const foldersIn = (parent) =>
  readdirSync(new URL(`src/${parent}`, import.meta.url), { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => (parent ? `${parent}/${name}` : name))

/** The rooms under the subjects, from the ground up. */
const lowerRooms = [
  foldersIn('core').filter((folder) => folder !== 'core/app'),
  foldersIn('device').filter((folder) => folder !== 'device/services'),
  ['api'],
  ['core/app'],
  ['ui-kit'],
  ['forms'],
  ['device/services'],
]

/** The subjects, floor by floor. Those of one floor do not know each other. */
const floors = [
  ['customer/session'],
  ['content', 'support', 'customer/registration'],
  ['identification'],
  ['slip', 'payments', 'casino'],
  ['sportline/data', 'bonuses'],
  ['sportline/screens'],
  ['sportline/event'],
  ['sportline/league', 'history'],
  ['customer/profile'],
  ['affiliate'],
]

const placed = [...lowerRooms, ...floors, ['shell']].flat()
/**
 * A top folder without a place of its own is looked at together with its direct subfolders; a
 * placed one is not opened. A folder passes when it is placed or holds something that is. So
 * 'customer' passes because of 'customer/session', whereas a new 'customer/wallet' would be
 * reported.
 */
const unplaced = foldersIn('')
  .flatMap((folder) => (placed.includes(folder) ? [] : [folder, ...foldersIn(folder)]))
  .filter((folder) => !placed.some((known) => known === folder || known.startsWith(`${folder}/`)))
// Throwing while the configuration loads stops the whole lint run, so a new folder cannot stay
// outside the import rules unnoticed. One folder is named at a time.
if (unplaced.length > 0) throw new Error(`src/${unplaced[0]} has no room. Give it a floor in oxlint.config.mjs.`)

/**
 * Two patterns for each folder, since the folder's own index and the files below it are different
 * import paths.
 */
const upwards = (folders) => ({
  group: folders.flatMap((folder) => [`@/${folder}`, `@/${folder}/**`]),
  message: 'Imports run downwards. Move the thing down, or send a bus event; where neither serves, declare a port.',
})

/** Components, styles and stores may be taken by file, which is also how they are loaded lazily. */
const pastTheIndex = (subjects) => ({
  group: subjects.flatMap((subject) => [
    `@/${subject}/**/*`,
    ...['*.vue', '*.css', '*.store', '*.module', 'testing/*'].map((files) => `!@/${subject}/**/${files}`),
  ]),
  message: 'A subject offers its functions and types in its index.ts. Import them from there.',
})

const replacedOnPhones = {
  name: 'File',
  message: 'A plug-in of the phone replaces it. Know files by isFile() of @/core/async, and make them by FileNative.',
}

/** A test that merely replaced the stores would leave the old ones running. */
const bareRestart = {
  name: 'pinia',
  importNames: ['createPinia'],
  message: 'Call restartApp() of @/core/app/testing/endApp, which also ends what has run until then.',
}

/**
 * Gives two overrides for the same folders, one for every file and one for tests. For a test the
 * later one replaces the options of the earlier one, so it must repeat the patterns and not just
 * add the ban on createPinia. Empty groups are dropped; the lowest floor, for one, has no subjects
 * beneath it.
 */
const restrict = (folders, patterns) =>
  [
    { files: '**', paths: [] },
    { files: '**/*.test.ts', paths: [bareRestart] },
  ].map(({ files, paths }) => ({
    files: folders.map((folder) => `src/${folder}/${files}`),
    rules: {
      'no-restricted-imports': ['error', { paths, patterns: patterns.filter(({ group }) => group.length > 0) }],
    },
  }))

/**
 * A lower room may import its neighbours of the same level but nothing above. A subject may not:
 * its own floor is among the forbidden ones, less the subject itself. So 'slip' is refused
 * 'payments', 'bonuses' and 'shell', may use 'identification' through its index, and takes any
 * file of the lower rooms. The shell stands on top, so it has no forbidden direction and keeps
 * only the rule for tests.
 */
const importDirections = [
  ...lowerRooms.flatMap((room, level) =>
    restrict(room, [upwards([...lowerRooms.slice(level + 1), ...floors, 'shell'].flat())]),
  ),
  ...floors.flatMap((floor, level) =>
    floor.flatMap((subject) =>
      restrict(
        [subject],
        [
          upwards([...floors.slice(level).flat(), 'shell'].filter((other) => other !== subject)),
          pastTheIndex(floors.slice(0, level).flat()),
        ],
      ),
    ),
  ),
  ...restrict(['shell'], []),
]

/**
 * The three kinds of override set different rules, so none undoes another. The ban on the global
 * File spares tests, and files named alone.test.ts may replace modules, which other tests may not.
 */
export default {
  plugins: ['typescript', 'import', 'vue', 'unicorn', 'oxc', 'promise', 'vitest'],
  categories: { correctness: 'error', suspicious: 'error' },
  env: { browser: true, es2022: true },
  ignorePatterns: ['dist', 'src/api/generated', 'www'],
  rules: {
    'import/no-cycle': ['error', { ignoreTypes: false }],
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
    'vitest/no-restricted-vi-methods': [
      'error',
      {
        mock: 'Test files share their modules, so the next file meets it too. Stub what the module talks to, or spy.',
        resetModules: 'Test files share their modules. Call this one name.alone.test.ts.',
      },
    ],
    'vitest/require-mock-type-parameters': 'off',
    'vitest/no-conditional-tests': 'off',
    'vitest/no-standalone-expect': 'off',
  },
  overrides: [
    ...importDirections,
    {
      files: ['src/**'],
      excludeFiles: ['**/*.test.ts'],
      rules: { 'no-restricted-globals': ['error', replacedOnPhones] },
    },
    { files: ['**/*.alone.test.ts'], rules: { 'vitest/no-restricted-vi-methods': 'off' } },
  ],
}
