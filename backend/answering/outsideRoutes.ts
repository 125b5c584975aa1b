/*
 * Answers the requests to the outside site. The constructor joins the `outside` tables of the
 * areas into one route table, and `answer` looks up method and path there and calls the route that
 * fits. An address without a route becomes a 404, and an error in a route becomes a log entry and
 * a 500.
 */
import type { IncomingMessage } from 'node:http'
import { Content, type Area, type OutsideRoute } from '../area.ts'
import type { Language } from '../demo.ts'
import { readBody } from '../http.ts'
import { Routes } from './routes.ts'
import type { World } from '../world.ts'

const maxBodyBytes = 1_000_000

/** The pages that the areas have on the outside site. */
export class OutsideRoutes {
  private readonly routes: Routes<OutsideRoute>

  constructor(
    areas: readonly Area[],
    private readonly world: World,
    /** These pages see no session, which would tell the customer's. */
    private readonly language: Language = 'ru',
  ) {
    this.routes = new Routes(areas.map(({ outside }) => outside))
  }

  async answer(request: IncomingMessage): Promise<Content> {
    const [path = '/', query] = (request.url ?? '/').split('?', 2)
    const match = this.routes.find(request.method, path)
    if (!match) return new Content('text/plain', 'There is nothing at this address.', 404)
    try {
      // The await keeps a rejected promise inside the try; returned bare, it would pass the catch
      // by.
      return await match.route({
        world: this.world,
        language: this.language,
        params: match.params,
        query: new URLSearchParams(query),
        // The body is read only when the route calls this, and a route may set its own limit.
        body: (maxSize = maxBodyBytes) => readBody(request, maxSize),
      })
    } catch (error) {
      this.world.log(`${request.method} ${path} of the outside site failed: ${(error as Error).stack}`)
      return new Content('text/plain', 'The back end failed; its log says why.', 500)
    }
  }
}
