import { defineComponent, h, type Component } from 'vue'
import MissingPage from './MissingPage.vue'

/** The layout keeps pages alive by their component's name, so the stand-in carries the name of the page it stands for. */
export function createMissingPage(name: string): Component {
  return defineComponent({ name, inheritAttrs: false, render: () => h(MissingPage, { name }) })
}
