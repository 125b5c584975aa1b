import { difference } from 'lodash-es'
import type { Page } from 'playwright-core'

/**
 * What a phone's web view does with a larger system text: it multiplies the size of every font and every line, whatever
 * their unit, and leaves all other lengths as they are. No browser on a desktop does so.
 */
function growText(factor: number): Promise<void> {
  const grow = (style: CSSStyleDeclaration) => {
    for (const name of ['font-size', 'line-height']) {
      const value = style.getPropertyValue(name)
      if (!value.endsWith('px')) continue
      style.setProperty(name, `${Number.parseFloat(value) * factor}px`, style.getPropertyPriority(name))
    }
  }
  const growAll = (rules: CSSRuleList) => {
    for (const rule of rules) {
      if ('style' in rule) grow(rule.style as CSSStyleDeclaration)
      if ('cssRules' in rule) growAll(rule.cssRules as CSSRuleList)
    }
  }
  for (const sheet of document.styleSheets) growAll(sheet.cssRules)
  // Else each text would come to its size some frames after the one around it.
  const [sheet] = document.styleSheets
  sheet?.insertRule('*, ::before, ::after { transition: none !important }', sheet.cssRules.length)
  for (const element of document.querySelectorAll<HTMLElement>('[style]')) grow(element.style)
  // A box whose height the page measures follows its text within the next frame.
  return new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => resolve())))
}

/** Names the texts that their own box cuts, that run out of it, or that lie over one another. */
function describeSpoiltTexts(): string[] {
  interface Line {
    text: string
    owner: Element
    layer: Element | null
    top: number
    bottom: number
    left: number
    right: number
  }
  const slack = 1.5
  const faults = new Set<string>()
  const lines: Line[] = []
  const name = (element: Element) => `.${[...element.classList].join('.') || element.localName}`
  const isClear = (color: string) => color === 'transparent' || color.endsWith(', 0)')

  const styles = new Map<Element, CSSStyleDeclaration>()
  const styleOf = (element: Element) => {
    const style = styles.get(element) ?? getComputedStyle(element)
    styles.set(element, style)
    return style
  }

  /** What of a line its boxes leave to be seen; nothing when they hide it whole. */
  function see(line: Line): Line | undefined {
    const seen = { ...line }
    let isInside = true
    for (let box: Element | null = line.owner; box && box !== document.body; box = box.parentElement) {
      const style = styleOf(box)
      if (style.display === 'inline' || style.display === 'contents') continue
      const edge = box.getBoundingClientRect()
      if (style.opacity === '0' || style.clipPath !== 'none') return undefined
      const isWindow = /auto|scroll/.test(`${style.overflowY} ${style.overflowX}`)
      if (style.overflowX !== 'visible') {
        seen.left = Math.max(seen.left, edge.left)
        seen.right = Math.min(seen.right, edge.right)
      }
      if (style.overflowY !== 'visible') {
        if (seen.top >= edge.bottom - slack || seen.bottom <= edge.top + slack) return undefined
        if (!isWindow && (seen.top < edge.top - slack || seen.bottom > edge.bottom + slack)) {
          faults.add(`${name(box)} cuts "${line.text}"`)
        }
        seen.top = Math.max(seen.top, edge.top)
        seen.bottom = Math.min(seen.bottom, edge.bottom)
      }
      if (seen.right - seen.left < slack || seen.bottom - seen.top < slack) return undefined
      const isPainted = !isClear(style.backgroundColor) || Number.parseFloat(style.borderTopWidth) > 0
      if (isInside && isPainted) {
        isInside = false
        const isOut =
          seen.top < edge.top - slack ||
          seen.bottom > edge.bottom + slack ||
          seen.left < edge.left - slack ||
          seen.right > edge.right + slack
        if (isOut) faults.add(`"${line.text}" runs out of ${name(box)}`)
      }
      if (isWindow) isInside = false
      if (style.position === 'fixed' || style.position === 'sticky') {
        seen.layer = box
        break
      }
    }
    return seen
  }

  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  while (texts.nextNode()) {
    const text = texts.currentNode
    const owner = text.parentElement
    const words = text.textContent?.trim().slice(0, 30)
    if (!owner || !words || !owner.checkVisibility({ visibilityProperty: true })) continue
    const size = Number.parseFloat(styleOf(owner).fontSize)
    range.selectNodeContents(text)
    for (const { top, bottom, left, right } of range.getClientRects()) {
      // Between the top of the capitals and the feet of the letters. The rest of the box is air.
      const ink = { top: top + size * 0.17, bottom: bottom - size * 0.03, left, right }
      const line = see({ text: words, owner, layer: null, ...ink })
      if (line) lines.push(line)
    }
  }

  lines.sort((one, other) => one.top - other.top)
  lines.forEach((line, index) => {
    for (const other of lines.slice(index + 1)) {
      if (other.top > line.bottom - slack) break
      const width = Math.min(line.right, other.right) - Math.max(line.left, other.left)
      if (other.layer === line.layer && width > slack && other.owner !== line.owner) {
        faults.add(`"${line.text}" in ${name(line.owner)} lies over "${other.text}" in ${name(other.owner)}`)
      }
    }
  })
  return [...faults]
}

/** What is spoilt by system texts of these sizes, in per cent, and was whole before. */
export async function findSpoiltTexts(page: Page, sizes: readonly number[]): Promise<string[]> {
  const before = await page.evaluate(describeSpoiltTexts)
  const faults: string[] = []
  let present = 100
  for (const size of sizes) {
    await page.evaluate(growText, size / present)
    present = size
    const spoilt = difference(await page.evaluate(describeSpoiltTexts), before)
    faults.push(...spoilt.map((fault) => `with a text of ${size} % ${fault}`))
  }
  return faults
}
