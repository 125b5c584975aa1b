import { RouteName, TsupisAgreementRouteName } from '@/core/routing'
import { AcceptTermsDataTest } from './useExpandableCheckbox'

/** The links in the full text of the consent, each with the placeholder that it fills. */
export const agreementLinks = [
  {
    placeholder: 'agreement-tsupis',
    textKey: 'DUV2_FULL_REG_TSUPIS_AGREEMENT_PERSONAL_DATA_LINK',
    routeName: TsupisAgreementRouteName.ACCEPT_TSUPIS_PERSONAL_DATA_AGREEMENT,
    testMark: AcceptTermsDataTest.AcceptTermsLinkToExtraAgreement,
  },
  {
    placeholder: 'offer-tsupis',
    textKey: 'DUV2_FULL_REG_TSUPIS_AGREEMENT_OFFER_LINK',
    routeName: TsupisAgreementRouteName.ACCEPT_TSUPIS_OFFER_AGREEMENT,
    testMark: AcceptTermsDataTest.AcceptTermsLinkToExtraOffer,
  },
  {
    placeholder: 'agreement',
    textKey: 'DUV2_FULL_REG_AGREEDM_AGREEMENT',
    routeName: RouteName.CMS_DATA_PROCESSING_AGREEMENT,
    testMark: AcceptTermsDataTest.AcceptTermsLinkToAgreement,
  },
  {
    placeholder: 'rules',
    textKey: 'DUV2_FULL_REG_AGREEDM_RULES',
    routeName: RouteName.CMS_BETTING_PARTICIPATION_AGREEMENT,
    testMark: AcceptTermsDataTest.AcceptTermsLinkToOffer,
  },
] as const
