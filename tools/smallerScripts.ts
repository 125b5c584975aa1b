import type { Plugin } from 'vite'
import { packKeys } from '../src/core/app/i18n/packedKeys.ts'

/** What the build writes shorter than the source has it. */
export const smallerScripts: Plugin[] = [
  // Left to read the TypeScript itself, the bundler writes the values of enumerations where they are used.
  { name: 'inline-enums', apply: 'build', config: () => ({ oxc: { exclude: /\.ts$/ } }) },
  {
    // A template asks of all that it imports whether it is a ref, which would hide the enumerations from the bundler.
    name: 'inline-enums-in-templates',
    apply: 'build',
    transform: {
      filter: { id: /\.vue/ },
      handler: (code) => code.replaceAll(/_unref\(([A-Z]\w*)\)(?=\.[A-Z][A-Z\d_]*\b)/g, '$1'),
    },
  },
  {
    name: 'pack-keys',
    apply: 'build',
    transform: {
      filter: { id: /\/i18n\/keys\.ts$/ },
      handler: (code) => code.replace(/(?<=`\n)[^`]+(?=\n`)/, (keys) => packKeys(keys.split('\n')).join('\n')),
    },
  },
]
