import { expect, it } from 'vitest'
import { RouteName } from '.'

it('holds every page once, but for the two members of the betting rules', () => {
  const members = Object.keys(RouteName) as (keyof typeof RouteName)[]
  const shared = members.filter((member) =>
    members.some((other) => other !== member && RouteName[other] === RouteName[member]),
  )
  expect(shared).toEqual(['CMS_SPORT_BETTING_RULES', 'SPORT_BETTING_RULES_DUV2'])
})
