/** The top bar finds the headline by it, to know when it has been scrolled away. */
export const headlineId = 'eventHeaderChangeBlock'
