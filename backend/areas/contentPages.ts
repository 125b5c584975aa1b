import type { GetPartnersData, GetRulesData } from '@/api'
import type { Area, Call } from '../area.ts'

/** The texts of the rules and of the landing page are served by key, in `cms.ts`. */
export default {
  queries: {
    'rules.getRules': ({ demo }: Call): GetRulesData => ({ rules: demo<GetRulesData>('cms/rules').rules }),
    'partner.getPartners': ({ demo }: Call) => demo<GetPartnersData>('partners'),
  },
} satisfies Area
