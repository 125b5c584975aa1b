// What only a real browser can show: carets, keyboards, the clipboard, file choosers and what a tap really hits.
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { findBarriers } from './barriers'
import { useGallery } from './gallery'

const openGallery = useGallery()

/**
 * The exact match keeps a name from also finding a field whose longer label contains it.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const hasFocus = (element: Locator) => element.evaluate((one) => one === document.activeElement)
/**
 * Without an end the range is empty, which places the caret. The callback runs in the browser, so
 * both positions have to travel as its argument.
 */
const select = (input: Locator, start: number, end = start) =>
  input.evaluate((one: HTMLInputElement, [from, to]) => one.setSelectionRange(from, to), [start, end] as const)

/** As a phone's keyboard deletes: without a key event. */
const deleteSilently = (page: Page) => page.evaluate(() => document.execCommand('delete'))

/**
 * Goes through the real clipboard and into whatever has the focus, so the caller must focus the
 * field first. The permissions come before the write, which the browser could otherwise refuse.
 */
async function paste(page: Page, text: string) {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.evaluate((copied) => navigator.clipboard.writeText(copied), text)
  await page.keyboard.press('ControlOrMeta+V')
}

/**
 * Replaces the whole value at once with no key event and no need of focus, then reports it by a
 * single input event.
 */
const autofill = (input: Locator, text: string) =>
  input.evaluate((one: HTMLInputElement, value) => {
    one.value = value
    // Without bubbling, a listener placed on an ancestor of the input would not hear the event.
    one.dispatchEvent(new Event('input', { bubbles: true }))
  }, text)

async function chooseFiles(page: Page, control: Locator, ...names: string[]) {
  // The wait has to begin before the tap, or the chooser could open before anyone listens for it.
  // The content of each file is its own name, so choosing a name twice gives identical files.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), control.tap()])
  await chooser.setFiles(
    names.map((name) => ({ name, mimeType: 'application/octet-stream', buffer: Buffer.from(name) })),
  )
}

it('a phone number survives a keyboard without key events, composing, a cut, a paste and autofill', async () => {
  const { page, complaints } = await openGallery('PhoneInput')
  const phone = field(page, 'Номер телефона')
  await phone.tap()
  // insertText sends the text without keydown or keyup, so the field must format from input events
  // alone.
  for (const digit of '91234567890') await page.keyboard.insertText(digit)
  expect(await phone.inputValue()).toBe('(912) 345-67-89')

  // Position 9 is just behind the 5 in "(912) 345-67-89". Two deletions take the 5 and the 4, and
  // the digits left, 91236789, are grouped anew as "(912) 367-89".
  await select(phone, 9)
  await deleteSilently(page)
  await deleteSilently(page)
  expect(await phone.inputValue()).toBe('(912) 367-89')

  // Positions 2 to 8 of "(912) 367-89" hold "12) 36". The cut leaves 9789, and the 0 typed at the
  // caret behind the 9 makes 90789, shown as "(907) 89".
  await select(phone, 2, 8)
  await page.keyboard.press('ControlOrMeta+X')
  await page.keyboard.insertText('0')
  expect(await phone.inputValue()).toBe('(907) 89')

  // The caret still stands inside a partial number, yet a complete number has to replace
  // everything instead of being inserted there. Its +7 is dropped, as is the leading 8 of the
  // autofilled number below.
  await paste(page, '+7 912 345-67-89')
  expect(await phone.inputValue()).toBe('(912) 345-67-89')
  await autofill(phone, '8 900 111-22-33')
  expect(await phone.inputValue()).toBe('(900) 111-22-33')
  // A number with another country's code must leave the field as it was, not be cut down to ten
  // digits.
  await autofill(phone, '+375 29 123-45-67')
  expect(await phone.inputValue()).toBe('(900) 111-22-33')

  await page.getByRole('button', { name: 'Очистить' }).tap()
  expect(await hasFocus(phone)).toBe(true)
  // Playwright's keyboard can insert finished text but cannot hold a composition open, hence the
  // direct DevTools session.
  const keyboard = await page.context().newCDPSession(page)
  // Each text replaces the composition so far and is not added to it. The insertText after the
  // loop commits the same four digits, so a field that counted every step would show more than
  // "(123) 4".
  for (const text of ['1', '12', '123', '1234']) {
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  }
  await page.keyboard.insertText('1234')
  expect(await phone.inputValue()).toBe('(123) 4')
  expect(complaints).toEqual([])
})

it('a date is corrected in its middle', async () => {
  const { page } = await openGallery('DateMaskInput')
  const date = field(page, 'Дата выдачи')
  await date.tap()
  // Position 6 lies right behind the second dot. The deletion has to reach past the dot to the
  // last digit of the month, whose place the 3 then takes.
  await select(date, 6)
  await deleteSilently(page)
  await page.keyboard.insertText('3')
  expect(await date.inputValue()).toBe('31.03.2024')
})

it('a code begins in its first cell, and is typed, corrected and pasted', async () => {
  const { page } = await openGallery('SmsCodeInput')
  const cells = page.getByRole('group', { name: 'Код из SMS' }).getByRole('textbox')
  // An empty cell reads as "_", so the string shows where the digits stand and not just which they
  // are.
  const code = () => cells.evaluateAll((all: HTMLInputElement[]) => all.map(({ value }) => value || '_').join(''))
  // Tapping the fourth cell of an empty code must still start the typing in the first. The x is
  // dropped without using up a cell, so 48x2 becomes 482___.
  await cells.nth(3).tap()
  for (const digit of '48x2') await page.keyboard.insertText(digit)
  expect(await code()).toBe('482___')
  // The 8 in the second cell gives way to the 7, and the 2 behind it must keep its cell.
  await cells.nth(1).tap()
  await deleteSilently(page)
  await page.keyboard.insertText('7')
  expect(await code()).toBe('472___')
  await cells.first().tap()
  // One paste into the first cell spreads over all six, and the trailing space must not count as a
  // character.
  await paste(page, '654321 ')
  expect(await code()).toBe('654321')
})

it('the eye shows the password and leaves focus and caret where they are', async () => {
  const { page } = await openGallery('PasswordInput')
  const password = page.locator('input[name=current]')
  await password.tap()
  await page.keyboard.type('surok')
  await select(password, 2)
  await page.locator('[data-test-attr-name=current] button').tap()
  // The keys go to whatever has the focus. Only if the field kept both focus and caret 2 does the
  // dash land between "su" and "rok".
  await page.keyboard.type('-')
  expect(await password.getAttribute('type')).toBe('text')
  expect(await password.inputValue()).toBe('su-rok')
})

it('a long list fills a tall screen, grows with scrolling, and gives the focus back', async () => {
  const { page, complaints } = await openGallery('selects', { width: 412, height: 1200 })
  const closedField = page.getByRole('button', { name: 'Гражданство' })
  const entries = page.locator('.select-list__button')
  await closedField.tap()
  // The count is exact: more entries may be drawn only after scrolling.
  await expect.poll(() => entries.count()).toBe(40)
  expect(await findBarriers(page)).toEqual([])
  // Bringing the last drawn entry into view is what makes the list grow.
  await entries.last().evaluate((one) => one.scrollIntoView())
  await entries.getByText('Узбекистан').tap()
  // Polled, since the focus returns only once the list has closed.
  await expect.poll(() => hasFocus(closedField)).toBe(true)
  expect(await closedField.innerText()).toContain('Узбекистан')
  expect(complaints).toEqual([])
})

it("an address is completed from the server's suggestions", async () => {
  const { page, complaints } = await openGallery('AutocompleteAddress')
  const address = field(page, 'Адрес')
  await address.tap()
  await page.keyboard.insertText('лесная 4')
  const suggestion = page.getByRole('button', { name: 'Лесная улица, 4, Заречинск' })
  await suggestion.waitFor()
  expect(await findBarriers(page)).toEqual([])
  await suggestion.tap()
  // The field takes the street and house only, though the suggestion also names the town.
  expect(await address.inputValue()).toBe('Лесная улица, 4')
  expect(await hasFocus(address)).toBe(true)
  expect(complaints).toEqual([])
})

it('a link in the consent takes its tap, and does not tick the box', async () => {
  const { page } = await openGallery('AcceptTsupisTermsCheckbox')
  await page.getByRole('link', { name: 'оферту' }).tap()
  await expect.poll(() => page.url()).toContain('accept-tsupis-offer-agreement')
  // isChecked waits for the box to exist, so this also needs the box to be on the page after the
  // link has been followed.
  expect(await page.locator('#unfolded').isChecked()).toBe(false)
})

it("files come from the phone's chooser and from the web view's, also several and the same again", async () => {
  const { page, complaints } = await openGallery('files')
  await chooseFiles(page, page.getByText('Добавить файл', { exact: true }), 'чек.pdf')
  await page.locator('[data-test-attr-name="чек.pdf"]').waitFor()

  const area = page.locator('.file-drag-and-drop-input').first()
  const add = area.getByRole('button', { name: 'Выбрать файлы' })
  const names = () => area.locator('.file-tile__name').allInnerTexts()
  await chooseFiles(page, add, 'a.png', 'b.pdf')
  await expect.poll(names).toEqual(['a.png', 'b.pdf'])
  // Choosing the very same files again must still be noticed. The list gains a second a.png but no
  // second b.pdf.
  await chooseFiles(page, add, 'a.png', 'b.pdf')
  await expect.poll(names).toEqual(['a.png', 'b.pdf', 'a.png'])

  await area.getByRole('button', { name: 'Удалить' }).first().tap()
  // The button on the tile only asks; the one in the dialog deletes. Of the two files named a.png
  // just the first may go, so the name alone cannot identify a file.
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).tap()
  await expect.poll(names).toEqual(['b.pdf', 'a.png'])
  await area.getByRole('button', { name: 'a.png' }).tap()
  await page.getByRole('dialog', { name: 'a.png' }).waitFor()
  expect(complaints).toEqual([])
})
