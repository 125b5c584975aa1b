/*
 * Sends one click-map event per call, with the shop action under the `zaruvezi` key.
 */
import { useAnalytics } from '@/device/services/analytics'

type ShopClick =
  | 'exchange'
  | 'item'
  | 'buy'
  | 'notEnoughZarns'
  | 'close_successScreen'
  | 'returnToShop_successScreen'
  | 'back_shopItemPage'

export function reportShopClick(zaruvezi: ShopClick): void {
  useAnalytics().clickMap({ zaruvezi })
}
