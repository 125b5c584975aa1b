/*
 * Answers the banner query from the demo data, leaving out groups and single banners marked `isNT`
 * unless the world is a developer's.
 */
import type { Area, Call } from '../area.ts'

interface Group {
  isNT: boolean
  banners: { isNT: boolean }[]
}

export default {
  queries: {
    'banners.getBanners': ({ demo, world }: Call) => {
      const isMeant = ({ isNT }: { isNT: boolean }) => !isNT || world.isDeveloper
      const groups = demo<{ bannerGroups: Group[] }>('banners').bannerGroups.filter(isMeant)
      // Each group is copied with its shortened list, so the demo data keeps all its banners.
      return { bannerGroups: groups.map((group) => ({ ...group, banners: group.banners.filter(isMeant) })) }
    },
  },
} satisfies Area
