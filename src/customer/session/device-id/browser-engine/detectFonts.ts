const baseFamilies = ['monospace', 'sans-serif', 'serif']

const candidates = `
Andale Mono, Arial, Arial Black, Arial Hebrew, Arial MT, Arial Narrow, Arial Rounded MT Bold, Arial Unicode MS,
Bitstream Vera Sans Mono, Book Antiqua, Bookman Old Style, Calibri, Cambria, Cambria Math, Century, Century Gothic,
Century Schoolbook, Comic Sans, Comic Sans MS, Consolas, Courier, Courier New, Geneva, Georgia, Helvetica,
Helvetica Neue, Impact, Lucida Bright, Lucida Calligraphy, Lucida Console, Lucida Fax, LUCIDA GRANDE,
Lucida Handwriting, Lucida Sans, Lucida Sans Typewriter, Lucida Sans Unicode, Microsoft Sans Serif, Monaco,
Monotype Corsiva, MS Gothic, MS Outlook, MS PGothic, MS Reference Sans Serif, MS Sans Serif, MS Serif, MYRIAD,
MYRIAD PRO, Palatino, Palatino Linotype, Segoe Print, Segoe Script, Segoe UI, Segoe UI Light, Segoe UI Semibold,
Segoe UI Symbol, Tahoma, Times, Times New Roman, Times New Roman PS, Trebuchet MS, Verdana, Wingdings, Wingdings 2,
Wingdings 3
`

const probeStyle = `
  position: absolute; left: -9999px; font-size: 72px; font-style: normal; font-weight: normal; letter-spacing: normal;
  line-break: auto; line-height: normal; text-transform: none; text-align: left; text-decoration: none;
  text-shadow: none; white-space: normal; word-break: normal; word-spacing: normal`

/** A font is installed when a text set in it has another size than in the family that would stand in for it. */
export function detectFonts(): string[] {
  const container = document.createElement('div')

  function addProbe(fontFamily: string): HTMLElement {
    const probe = container.appendChild(document.createElement('span'))
    probe.style.cssText = probeStyle
    probe.style.fontFamily = fontFamily
    probe.textContent = 'mmmmmmmmmmlli'
    return probe
  }
  const sizesOf = (probes: HTMLElement[]) => probes.map((probe) => `${probe.offsetWidth}×${probe.offsetHeight}`).join()

  const baseProbes = baseFamilies.map(addProbe)
  const fonts = candidates
    .trim()
    .split(/,\s/)
    .map((name) => ({ name, probes: baseFamilies.map((base) => addProbe(`'${name}',${base}`)) }))

  // All probes at once, so that the page is laid out only once.
  document.body.append(container)
  const baseSizes = sizesOf(baseProbes)
  const detected = fonts.filter(({ probes }) => sizesOf(probes) !== baseSizes).map(({ name }) => name)
  container.remove()
  return detected
}
