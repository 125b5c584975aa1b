/*
 * Shows a chat timestamp as hours and minutes.
 */
import { DateTime, DateTimeFormat } from '@/core/utils/date'

export const formatChatTime = (timestamp: number) => DateTime.formatTimeStamp(timestamp, DateTimeFormat.hoursMinutes)
