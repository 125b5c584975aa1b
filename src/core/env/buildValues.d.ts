/** What `npm start -- --language en` gives the client that it serves; a build without them is Russian. */
interface ImportMetaEnv {
  readonly VITE_LOCALE?: string
  readonly VITE_BUILT_IN_TEXTS?: Readonly<Record<string, string>>
}
