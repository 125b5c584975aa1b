/*
 * Keeps the partners and their common league link, and derives from them what the partner pages,
 * the footer and the navigation show. One query brings everything: `fetchPartners` hands the
 * answer to `setPartners`, and the getters compute from that state. Before the first answer they
 * therefore give empty lists, no partner and an empty address.
 */
import { getPartners, type GetPartnersData } from '@/api'
import { getApiClient } from '@/api/client'
import {
  BaseModuleActions,
  BaseModuleGetters,
  BaseModuleMutations,
  BaseModuleState,
  createStoreModule,
  useStoreModule,
  type ContextOf,
} from '@/core/app/stores/modules'
import type { NavigationItem } from '@/core/app/stores/navigation'
import { RouteName } from '@/core/routing'
import type { Duv2ImageSource } from '@/ui-kit/media/imageSource'
import { toLeagueAddress } from './leagueAddress'

/** Its `url` is its identifier. A fake partner has no page: its card leads to the league. */
export type PartnerItem = GetPartnersData['items'][number]

export interface PartnerSlide {
  image: Duv2ImageSource
  alt: string
}

class PartnersState extends BaseModuleState {
  isDetailsLinkEnabled = false
  items: readonly PartnerItem[] = []
  /** One league for all partners. */
  link: GetPartnersData['link'] = []
}

class PartnersGetters extends BaseModuleGetters<PartnersState> {
  /** Empty when the link names no league. */
  get leagueStringLocation(): string {
    return toLeagueAddress(this.state.link)
  }

  /**
   * Gives a function, since the url comes from the caller. An unknown url yields null, which
   * `usePartnerPage` takes as a reason to leave once the list is there.
   */
  get partnerInfo(): (url: string) => PartnerItem | null {
    return (url) => this.state.items.find((partner) => partner.url === url) ?? null
  }

  get partnerSlides(): (url: string, isDark: boolean) => PartnerSlide[] {
    // A photo without an image for the wanted theme is left out instead of falling back to the
    // other theme, so the two themes may show different numbers of slides. An unknown partner
    // gives an empty list.
    return (url, isDark) =>
      (this.partnerInfo(url)?.images ?? []).flatMap(({ dark, light, alt }) => {
        const image = isDark ? dark : light
        return image ? [{ image, alt: alt ?? '' }] : []
      })
  }

  get ourPartnerLogos(): { src: string; id: string; name: string; height: number }[] {
    // `flatMap` filters and maps in one step: an empty array drops the partner. The test of `src`
    // also assures the compiler that it is there.
    return this.state.items.flatMap(({ url, name, logo, showLogotypeInFooter, isFakePartner }) =>
      showLogotypeInFooter && logo?.src && !isFakePartner
        ? [{ src: logo.src, id: url, name: name ?? '', height: 48 }]
        : [],
    )
  }

  get partnerNavigation(): NavigationItem[] {
    // No logo is required here, so a partner can have an entry without standing in the footer.
    return this.state.items
      .filter(({ isFakePartner }) => !isFakePartner)
      .map(({ url, navigation }) => ({
        id: url,
        routeName: RouteName.PARTNER_DETAILS,
        caption: navigation ?? '',
        props: { partnerId: url },
      }))
  }
}

class PartnersMutations extends BaseModuleMutations<PartnersState> {
  setPartners({ link, isDetailsLinkEnabled, items }: GetPartnersData): void {
    this.update({ link, isDetailsLinkEnabled, items })
  }
}

class PartnersActions extends BaseModuleActions<PartnersState, PartnersGetters, PartnersMutations> {
  async fetchPartners(): Promise<void> {
    // When the query rejects, the mutation is not reached: the former partners stay, and the
    // caller gets the error.
    const answer = await getPartners(getApiClient(), (data) => data.queries.partner.getPartners)
    this.mutations.setPartners(answer)
  }
}

const partnersModule = createStoreModule(
  { state: PartnersState, getters: PartnersGetters, mutations: PartnersMutations, actions: PartnersActions },
  'partners',
)

export type PartnersContext = ContextOf<typeof partnersModule>

/** Only the pages load the partners; nothing refreshes them in the background. */
export function usePartnersModule(): PartnersContext {
  return useStoreModule(() => partnersModule)
}
