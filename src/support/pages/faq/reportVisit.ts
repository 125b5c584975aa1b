import { reportSupport } from '../../reportSupport'
import { useSupportFaqStore } from './supportFaq.store'

/** Not the first opening of a run, and not a return from a FAQ category. */
export function reportVisit(details: Record<string, unknown>): void {
  const faq = useSupportFaqStore()
  if (faq.isYandexMetrikaAllowed) reportSupport(details)
  faq.setIsYandexMetrikaAllowed(true)
}
