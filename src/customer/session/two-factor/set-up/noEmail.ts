/** What the record of a customer without an e-mail address holds in its place. */
export const NO_EMAIL = 'N/A'
