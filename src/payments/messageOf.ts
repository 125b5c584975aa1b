import { StringUtils } from '@/core/utils/text'

/** A dialog's message is markup, and a server's message is not. */
export const messageOf = ({ message }: Error): string => StringUtils.escapeSpecialCharacters(message)
