import { StringUtils } from '@/core/utils/text'

const normalize = (address: string) =>
  StringUtils.removeTrailingSlashFromUrl(address.replace(/[#?].*/s, '')).toLowerCase()

/** A pattern is a regular expression in which "*" stands for letters, digits and slashes. */
function applies(pattern: string, path: string): boolean {
  if (pattern.includes('#')) return false
  try {
    return new RegExp(`^(?:${normalize(pattern).replaceAll('*', '[a-z0-9/]+')})$`).test(path)
  } catch {
    return false
  }
}

/** The first prompt with a pattern for this page. */
export function findPrompt<Prompt extends { urls: readonly string[] }>(prompts: readonly Prompt[], fullPath: string) {
  const path = normalize(fullPath)
  return prompts.find(({ urls }) => urls.some((pattern) => applies(pattern, path)))
}
