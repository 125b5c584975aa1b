/*
 * Pairs the names of social networks with the icons drawn for them.
 */
import { IconName } from '@/ui-kit/enums'

export enum SocialType {
  OK = 'ok',
  VK = 'vk',
  FACEBOOK = 'facebook',
  INSTAGRAM = 'instagram',
  TELEGRAM = 'telegram',
  RSS = 'rss',
}

/**
 * Keyed by plain strings, so any name can be looked up; an unknown one gives undefined.
 */
export const socialIcons = new Map<string, IconName>([
  [SocialType.OK, IconName.OK_CIRCLE],
  [SocialType.VK, IconName.VK_CIRCLE],
  [SocialType.FACEBOOK, IconName.FB_CIRCLE],
  [SocialType.INSTAGRAM, IconName.INSTAGRAM_CIRCLE],
  [SocialType.TELEGRAM, IconName.TELEGRAM_CIRCLE],
  [SocialType.RSS, IconName.RSS_CIRCLE],
])
