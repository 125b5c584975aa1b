import { logger } from '@/core/logging'
import { createBuildSportOptions, type BuildSportOptions, type ParseSportlineSettings } from '../records/options'
import { SportlineParseError } from '../records/SportlineParseError'
import { isNewFault } from '../wire/reportedFaults'
import type { SportEventsResponse } from '../wire/types'
import { SportlineResponseMappings, type ResolvedEventResponse } from './SportlineResponseMappings'

export interface SportEventsFactoryOptions {
  /** One element for each region of a sport, instead of a new one whenever the region changes. */
  groupByRegion?: boolean
}

/** The walk over the events of one answer. A parser serves one walk. */
export abstract class SportEventsResponseParser<Result> {
  protected readonly buildSportOptions: BuildSportOptions
  protected readonly responseMappings = new SportlineResponseMappings()
  protected readonly errors: SportlineParseError[] = []
  protected abstract result: Result

  constructor(
    protected readonly response: Pick<SportEventsResponse, 'events'> | null | undefined,
    protected readonly settings?: ParseSportlineSettings | null,
    protected readonly factoryOptions: SportEventsFactoryOptions = {},
  ) {
    this.buildSportOptions = createBuildSportOptions(settings)
  }

  /** May throw a `SportlineParseError`, which costs only this event. */
  protected abstract processEventResponse(event: ResolvedEventResponse): void

  /** Throws at a reference that leads nowhere: pass answers through `normalizeDuplicatesResponse` first. */
  parseResponse(): Result {
    for (const event of this.response?.events ?? []) {
      try {
        this.processEventResponse(this.responseMappings.resolve(event))
      } catch (error) {
        if (!(error instanceof SportlineParseError)) throw error
        this.errors.push(error)
      }
    }
    this.reportErrors()
    return this.result
  }

  private reportErrors(): void {
    const errors = this.errors.filter(({ response }) => isNewFault('parse', response.id))
    if (errors.length === 0) return
    logger.error('Sportline: parse sportline error occurred', {
      eventsIds: errors.map(({ response }) => response.id),
      messages: [...new Set(errors.map(({ message }) => message))],
      buildOptions: this.buildSportOptions,
    })
  }
}
