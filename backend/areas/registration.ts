import type { Area } from '../area.ts'

export default {
  queries: {
    // Guests ask for the forms at every start; without any the client offers no registration.
    'registration.getAvailableForms': () => ({
      isExcludedCountry: false,
      forms: [],
      freeBetActionClass: null,
      freeBetActionBannerUrl: null,
      freeBetTermsPage: null,
      freeBetBcode: null,
      regBannerUrl: '',
    }),
  },
} satisfies Area
