import type { InjectionKey } from 'vue'

/** The id that a dialog gives to the title of its top bar, to be named by it. */
export const modalTitleId: InjectionKey<string> = Symbol('title of the dialog')
