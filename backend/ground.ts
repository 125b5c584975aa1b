/** What lies under drawings: two colours, with light from above on the right. */
export function drawGround([upper, lower]: readonly [string, string], width: number, height: number): string {
  const radius = Math.min(width, height) * 0.37
  return `<linearGradient id="ground" x2="0" y2="1"><stop stop-color="${upper}"/><stop offset="1" stop-color="${lower}"/></linearGradient>
<rect width="${width}" height="${height}" fill="url(#ground)"/>
<circle cx="${width * 0.1}" cy="${height * 0.9}" r="${radius}" opacity="0.14"/>
<circle cx="${width * 0.88}" cy="${height * 0.15}" r="${radius}" fill="#fff" opacity="0.09"/>`
}
