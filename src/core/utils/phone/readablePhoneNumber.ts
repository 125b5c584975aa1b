/**
 * "+7 (912) 000-00-01" for "+79120000001", on one line. Digits that the server hides may stand as "*". A number of
 * another country stays as it is: each groups its digits in its own way.
 */
export const readablePhoneNumber = (phone: string): string =>
  phone.replace(/^\+7([\d*]{3})([\d*]{3})([\d*]{2})([\d*]{2})$/, '+7\u00A0($1)\u00A0$2-$3-$4')
