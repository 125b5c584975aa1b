import { AffiliatePartnerStatus, PriceChangePolicy, type CustomerData } from '@/api'
import { MaskedValue } from '@/core/utils/text'
import { emailPattern } from '@/forms/core/values/emailPattern'
import { formatPhoneNumber, splitPhoneNumber } from './phone'

type CustomerRecord = CustomerData | null
type Field = keyof CustomerData
type FieldOf<Value> = { [Name in Field]: CustomerData[Name] extends Value | null ? Name : never }[Field]

/** What the server says of a customer who has no phone. */
const noPhone = 'N/A'

const emailForm = new RegExp(emailPattern)

const text = (field: FieldOf<string>) => (record: CustomerRecord) => record?.[field] ?? ''
const amount = (field: FieldOf<number>) => (record: CustomerRecord) => record?.[field] ?? 0
const flag = (field: FieldOf<boolean>) => (record: CustomerRecord) => record?.[field] ?? false
const orNull =
  <Name extends Field>(field: Name) =>
  (record: CustomerRecord) =>
    record?.[field] ?? null

const decode = (phone: string) => new MaskedValue(phone).toDecodedString()

function readPhoneText(record: CustomerRecord): string {
  const phone = splitPhoneNumber(record?.phone ?? '')
  if (!phone.suffix || record?.phone === noPhone) return ''
  // A number of another country has kept its own prefix.
  return decode(phone.suffix.startsWith('+') ? phone.suffix : formatPhoneNumber(phone))
}

function readPersonalLink(record: CustomerRecord): string {
  const name = record?.personalDomainData?.name ?? ''
  return !name || name.startsWith('http') ? name : `https://${name}`
}

/** What features read of the customer, and what holds while nothing is known of them. */
export const recordValues = {
  isLoaded: (record: CustomerRecord) => record !== null,

  login: text('customerLogin'),
  fullName: text('fullName'),
  nickname: text('nickname'),
  email: text('email'),
  city: text('city'),
  address: text('address'),
  country: text('country'),
  countryName: text('countryName'),
  userLanguageTag: text('userLanguageTag'),
  latestRequestedVerificationType: text('latestRequestedVerificationType'),

  emailSubscription: amount('emailSubscription'),
  vipStatus: amount('vipStatus'),
  createPinCodeModalCounter: amount('createPinCodeModalCounter'),

  isCountryConfirmed: flag('isCountryConfirmed'),
  isExAllowedCountry: flag('exAllowedCountry'),
  isForbiddenCountry: flag('forbiddenCountry'),
  isRegistrationFinish: flag('isRegistrationFinish'),
  isSimpleRegistrant: flag('isSimpleRegistrant'),
  isHideSimpleIdent: flag('isHideSimpleIdent'),
  isEmailConfirmed: flag('isEmailConfirmed'),
  isHiddenBalance: flag('isHiddenBalance'),
  isPinCodeRequestedOnLogin: flag('isPinCodeRequestedOnLogin'),
  g2svFeatureStatus: flag('g2svFeatureStatus'),
  g2svCustomerStatus: flag('g2svCustomerStatus'),
  isAppsFlyerEnabled: flag('isAppsFlyerEnabled'),
  isAppsFlyerDepositQualified: flag('isAppsFlyerDepositQualified'),
  useStandardBet: flag('useStandardBet'),
  sameStakeForSingleByDefault: flag('sameStakeForSingleByDefault'),
  showVerification: flag('showVerification'),
  isAdditionalVerificationNeeded: flag('additionalVerificationNeeded'),
  isVideoVerificationOnboardingShown: flag('isVideoVerificationOnboardingShown'),

  lastDepositedSystemId: orNull('lastDepositedSystemId'),
  standardBetAmount: orNull('standardBetAmount'),
  fastBets: orNull('fastBets'),
  verificationType: orNull('verificationType'),
  videoVerificationStatus: orNull('videoVerificationStatus'),

  /** Absent as long as nothing is known: nobody may be taken for verified, or for not verified, by mistake. */
  verificationStatus: (record: CustomerRecord) => record?.verificationStatus,
  isVerificationPurseCheck: (record: CustomerRecord) => record?.verificationLevel === 'PURSE_CHECK',
  /** In milliseconds. */
  videoVerificationStatusExpiration: (record: CustomerRecord) =>
    record?.videoVerificationStatusExpiration ? record.videoVerificationStatusExpiration * 1000 : null,

  affiliatePartnerStatus: (record: CustomerRecord) => record?.affiliatePartnerStatus ?? AffiliatePartnerStatus.NO,
  priceChangePolicy: (record: CustomerRecord) => {
    const policy = record?.priceChangePolicy
    return policy && policy !== PriceChangePolicy.UNDEFINED ? policy : PriceChangePolicy.ALLOW_CHANGES
  },

  historyFilterOptions: (record: CustomerRecord) => [...(record?.historyFilterOptions ?? [])],
  defaultHistoryFilterOption: (record: CustomerRecord) =>
    record?.historyFilterOptions?.find(({ isDefault }) => isDefault) ?? null,

  personalLink: readPersonalLink,
  haveValidEmailValue: (record: CustomerRecord) => emailForm.test(record?.email ?? ''),

  phone: (record: CustomerRecord) => splitPhoneNumber(record?.phone ?? ''),
  /** With a sign for each digit that the server hides. */
  phoneDecoded: (record: CustomerRecord) => splitPhoneNumber(decode(record?.phone ?? '')),
  phoneDecodedString: readPhoneText,
}
