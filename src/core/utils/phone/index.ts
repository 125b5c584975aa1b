export { maskPhoneNumber } from './maskPhoneNumber'
export { readablePhoneNumber } from './readablePhoneNumber'
export { ParsedPhone, PhoneNumberParser, type PhoneCountry, type PhoneValue } from './PhoneNumberParser'
