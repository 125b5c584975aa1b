import { isNumber, isObject, isString } from '@/core/guards'
import { StringUtils } from '@/core/utils/text'

const tags = /<%([^%<>]+)%>/g

/** A value inside the record that templates call `data`, as a string. */
function findText(path: string, data: object): string {
  const [root, ...names] = path.trim().split('.')
  let found: unknown = root === 'data' ? data : undefined
  for (const name of names) {
    found = isObject(found) && Object.hasOwn(found, name) ? found[name] : undefined
  }
  return isString(found) || isNumber(found) ? String(found) : ''
}

/**
 * Fills values into a template of the server: `<%= data.sport %>` as they are, `<%- data.sport %>` escaped for HTML. Tags
 * of any other kind leave nothing behind: no template runs as a program.
 */
export function renderMetaTemplate(template: string | undefined, data: object | undefined): string {
  if (!template) return ''
  if (template.search(tags) < 0) return template
  if (!data || Object.keys(data).length === 0) return ''
  return template.replace(tags, (_, tag: string) => {
    const kind = tag.charAt(0)
    if (kind !== '=' && kind !== '-') return ''
    const text = findText(tag.slice(1), data)
    return kind === '=' ? text : StringUtils.escapeSpecialCharacters(text)
  })
}
