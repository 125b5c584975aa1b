/** What a customer wants to do, for which the server may still miss some entries of their registration. */
export enum CustomerAction {
  Deposit = 'deposit',
  Withdrawal = 'withdrawal',
  ForbiddenCountry = 'forbidden-country',
  ExAllowedCountry = 'ex-allowed-country',
  CreatePinCode = 'create-pin-code',
}
