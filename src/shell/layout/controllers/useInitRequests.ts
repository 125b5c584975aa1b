import { useBannersStore } from '@/content'

/** What only the first start asks for, whoever has opened the application. */
export function useInitRequests() {
  return { getInitRequests: (): Promise<unknown>[] => [useBannersStore().loadBanners()] }
}
