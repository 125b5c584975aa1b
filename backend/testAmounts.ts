import type { Language } from './demo.ts'

/** The client groups digits, and puts the sign where the language has it, apart from them. */
const amounts: Record<Language, RegExp> = {
  ru: /(?<!\d)\d{1,3}(?:\s\d{3})*(?:\.\d\d)?\s₽/g,
  en: /₽\s\d{1,3}(?:,\d{3})*(?:\.\d\d)?(?!,?\d)/g,
}

/** The lines of a text with an amount that is written in another way than the client writes money. */
export const findStrayAmounts = (text: string, language: Language): string[] =>
  text.split('\n').filter((line) => /\d/.test(line) && line.replaceAll(amounts[language], '').includes('₽'))
