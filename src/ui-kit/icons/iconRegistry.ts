import { shallowReactive } from 'vue'

/** From an icon's name to the reference of its symbol. An icon that comes later is drawn from that moment. */
export const iconRegistry = shallowReactive<Record<string, string>>({})
