import type { Translate } from '@/core/app/i18n'

const lines = ['DUV2_ERROR_503_TEXT1_V2', 'DUV2_ERROR_503_TEXT2_V2', 'DUV2_ERROR_503_TEXT3_V2']

/** As markup: one text under the other. */
export const serviceUnavailableText = ($t: Translate): string => lines.map((line) => $t(line)).join('<br>')
