/** Minutes of UTC minus local time. Without an argument they are those of 1970 and not of today. */
export const getTimezoneOffset = (timestamp = 0): number => new Date(timestamp).getTimezoneOffset()
