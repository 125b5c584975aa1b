/**
 * Turns tables of addresses into regular expressions once, then finds the entry for a request.
 * `Routes` keeps the entries in the order of the tables, `find` takes the first whose method and
 * pattern both fit, and the named groups of the pattern become the decoded `params`.
 */
interface Entry<Route> {
  readonly method: string
  readonly pattern: RegExp
  readonly route: Route
}

export interface Match<Route> {
  readonly route: Route
  readonly params: Record<string, string>
}

/** The plain addresses of the server: "GET /api-2/betline/event/:line". */
export class Routes<Route> {
  private readonly entries: Entry<Route>[]

  constructor(tables: readonly (Record<string, Route> | undefined)[]) {
    this.entries = tables.flatMap((routes = {}) =>
      Object.entries(routes).map(([address, route]) => {
        const [method = '', path = ''] = address.split(' ')
        // Dots are escaped before the parameters are replaced. "/app/:key" becomes
        // "^/app/(?<key>[^/]+)/?$", which takes "/app/7" and "/app/7/" but not "/app/7/x".
        const pattern = path.replaceAll('.', String.raw`\.`).replace(/:(\w+)/g, '(?<$1>[^/]+)')
        return { method, pattern: new RegExp(`^${pattern}/?$`), route }
      }),
    )
  }

  find(method: string | undefined, path: string): Match<Route> | undefined {
    for (const entry of this.entries) {
      const match = entry.method === method ? entry.pattern.exec(path) : null
      if (!match) continue
      const params = Object.entries(match.groups ?? {}).map(([name, value]) => [name, decode(value)])
      return { route: entry.route, params: Object.fromEntries(params) as Record<string, string> }
    }
    return undefined
  }
}

/**
 * A malformed escape such as "%zz" makes decodeURIComponent throw; the raw text is then used, so
 * the route still runs.
 */
function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
