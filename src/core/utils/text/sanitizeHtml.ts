import DOMPurify, { type Config } from 'dompurify'

/** Markup without anything that could run. The sanitiser is large, so import this file and only where it is needed. */
export function sanitizeHtml(html: string, options?: Config): string {
  return DOMPurify.sanitize(html, options)
}
