/**
 * Words that dialogs and notices hand on to the UI kit. The kit stands above this folder, so it adds its types here, and
 * every caller is checked from then on; until then any string passes:
 *
 *     declare module '@/core/app/ui-state/dialogs/kitWords' {
 *       interface KitWords { IconName: IconName }
 *     }
 */
export interface KitWords {}

export type KitWord<Name extends string> = KitWords extends Record<Name, infer Type> ? Type : string
