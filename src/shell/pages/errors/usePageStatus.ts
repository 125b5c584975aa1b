import { usePageHead } from '@/core/app/ui-state/page-meta'

/** What the page would answer if it came from a server; a service that takes snapshots of pages reads it. */
export function usePageStatus(code: '404' | '403' | '503'): void {
  usePageHead({ tags: () => [{ name: 'prerender-status-code', content: code }] })
}
