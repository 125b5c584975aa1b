/** In the session storage; "true" once a challenge has been on the screen, until the next login. */
export const captchaChallengeWasShown = 'captchaChallengeWasShown'
