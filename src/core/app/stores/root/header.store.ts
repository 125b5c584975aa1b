import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** The height of the page's header as the frame measures it; sticky parts of the pages stand below it. */
export const useHeaderStore = defineStore('header', () => {
  const height = shallowRef(0)

  return { height, setHeight: (pixels: number) => void (height.value = pixels) }
})
