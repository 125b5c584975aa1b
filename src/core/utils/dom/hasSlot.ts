import { Comment, Fragment, isVNode, type Slots } from 'vue'

const isDrawn = (node: unknown): boolean => {
  if (Array.isArray(node)) return node.some(isDrawn)
  if (!isVNode(node)) return false
  // A slot that only passes on another slot gives a fragment, however empty that one is.
  return node.type === Fragment ? isDrawn(node.children) : node.type !== Comment
}

/** True when the slot would draw something; `v-if` leaves a comment where it draws nothing. */
export function hasSlot(slots: Slots, name: string): boolean {
  return isDrawn(slots[name]?.({}))
}
