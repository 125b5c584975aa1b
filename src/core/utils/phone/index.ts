export { maskPhoneNumber } from './maskPhoneNumber'
export { ParsedPhone, PhoneNumberParser, type PhoneCountry, type PhoneValue } from './PhoneNumberParser'
