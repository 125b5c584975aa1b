import { expect, it } from 'vitest'
import { BaseRouteName, RouteName } from '.'

it('holds every page once, but for the two members of the betting rules', () => {
  expect(Object.keys(BaseRouteName)).toHaveLength(158)
  expect(Object.keys(RouteName)).toHaveLength(164)

  const members = Object.keys(RouteName) as (keyof typeof RouteName)[]
  const shared = members.filter((member) =>
    members.some((other) => other !== member && RouteName[other] === RouteName[member]),
  )
  expect(shared).toEqual(['CMS_SPORT_BETTING_RULES', 'SPORT_BETTING_RULES_DUV2'])
})
