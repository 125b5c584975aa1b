/** Schemes that are the window's own business, or that would open the phone's files or run code. */
const keptSchemes = new Set(['http', 'https', 'about', 'data', 'blob', 'javascript', 'vbscript', 'file', 'content'])

/**
 * The URL by which a page may call another application, such as a bank's; undefined when it may not.
 * A page names an application only by what it opens: never a component of it, which could be an inner screen.
 */
export function toPhoneAddress(address: string): string | undefined {
  const scheme = schemeOf(address)
  if (!scheme || keptSchemes.has(scheme)) return undefined
  return scheme === 'intent' ? toBrowsableIntent(address) : address
}

function toBrowsableIntent(address: string): string | undefined {
  const [data = '', ...fragment] = address.split('#Intent;')
  if (fragment.length !== 1) return undefined
  const allSettings = fragment[0]!.split(';')
  // Behind "SEL" stands a second intent, which picks the component by other means.
  const end = allSettings.findIndex((setting) => setting === 'SEL' || setting === 'end')
  const settings = allSettings
    .slice(0, end === -1 ? undefined : end)
    .filter((setting) => setting !== '' && !/^(component|launchFlags|category)=/i.test(setting))

  const dataScheme = settings.find((setting) => setting.startsWith('scheme='))?.slice('scheme='.length)
  const opened = (dataScheme ?? schemeOf(data.slice('intent:'.length)))?.toLowerCase()
  const isWeb = opened === 'http' || opened === 'https'
  if (opened && !isWeb && keptSchemes.has(opened)) return undefined
  return `${data}#Intent;${[...settings, 'category=android.intent.category.BROWSABLE', 'end'].join(';')}`
}

function schemeOf(address: string): string | undefined {
  return /^\s*([a-z][a-z\d+.-]*):/i.exec(address)?.[1]?.toLowerCase()
}
