const markup = new Set(['innerHTML', 'outerHTML', 'textContent', 'srcdoc'])

const isHarmless = ([name, value]: [string, unknown]) =>
  // A leading sign makes an attribute of a property, or the reverse, and would get the others past this test.
  !markup.has(name) && !/^[.^]/.test(name) && !(/^on/i.test(name) && typeof value !== 'function')

/** Options of a field come from the server and may end as attributes of an element: none of them may run as code. */
export function pickOptions(options: Readonly<Record<string, unknown>> = {}): Record<string, unknown> {
  return Object.fromEntries(Object.entries(options).filter(isHarmless))
}
