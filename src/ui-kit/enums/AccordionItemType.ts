/**
 * Maps two accordion item types to strings and derives their union type.
 */
export const AccordionItemType = Object.freeze({ BASIC: 'basic', HOW_TO: 'how-to' })
export type AccordionItemType = (typeof AccordionItemType)[keyof typeof AccordionItemType]
