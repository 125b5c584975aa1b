/*
 * Checks the timeline at three levels: the section positions, the list with breaks, and the
 * mounted results component. Each of the first two tests starts from an empty record and adds just
 * the incidents it is about, while the last one uses the default record of the test helpers.
 */
import type { MatchGoal } from '@/api'
import { watchLoggedErrors } from '@/sportline/data/testing/faults'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { expect, it } from 'vitest'
import { h } from 'vue'
import PostMatchStatisticResults from '../post-match/PostMatchStatisticResults.vue'
import { card, goal, postMatchStatistics, scores } from '../testing/records'
import { getIncidentsListMarks } from './marks'
import { getTimelineSections } from './sections'

/**
 * Empties the lists of the default record, so that its own incidents do not mix with those of a
 * case.
 */
const bare = { goals: [], cards: [], substitutions: [], scores: [] }

// Each case gives goal minutes, scores and the expected labels and positions by section. Minutes
// 10 and 11 stand 2.2 apart, under the minimum of 5, and join; 30 stays alone. Goals given out of
// order come out sorted. The last case has a penalty score, which opens the third section.
it.each([
  [
    ['1', '45+2', '46', '90'],
    {},
    [
      ['1’ 2.2', '45+2’ 98'],
      ['46’ 2.2', '90’ 98'],
    ],
  ],
  [['11', '10', '30'], {}, [['11’ 23.3', '30’ 66.6'], []]],
  [['10', '11', '12'], {}, [['11’ 25'], []]],
  [['93', 'soon', null], {}, [[], []]],
  [['105'], { AP: '4:3' }, [[], [], ['105’ 33.4']]],
])('places the goals of the minutes %j', (minutes, values, sections) => {
  const record = postMatchStatistics({ ...bare, goals: minutes.map((time) => goal(time)), scores: scores(values) })
  const placed = getTimelineSections(record).map(({ marks }) =>
    marks.map(({ label, position }) => `${label} ${position}`),
  )
  expect(placed).toEqual(sections)
})

// The null goal throws and is logged. The unknown team and the green card give no mark but no log
// either, hence exactly one call.
it('loses only the incidents that cannot be read, and tells each break once', () => {
  const logged = watchLoggedErrors()
  const marks = getIncidentsListMarks(
    postMatchStatistics({
      ...bare,
      goals: [null as unknown as MatchGoal, goal('5', 'NEITHER'), goal('45')],
      cards: [card('7', 'HOME', 'Green'), card('93')],
      scores: [...scores({ HT: '1:0', FT: '1:0' }), ...scores({ HT: '9:9' })],
    }),
  )
  // The second half-time score, "9:9", is dropped as a repeat. The card of minute 93 stands at
  // 103.3 and so follows full time at 100, whereas the goal of minute 45 shares position 50 with
  // half-time and precedes it.
  expect(marks.map(({ label }) => label)).toEqual(['45’', '1:0', '1:0', '93’'])
  expect(logged).toHaveBeenCalledExactlyOnceWith(expect.stringContaining("Couldn't parse match timeline goal mark: "))
})

it('tells a cup tie from the first goal to the shoot-out', async () => {
  const { page, texts } = mountOnPage(() => h(PostMatchStatisticResults, { postMatchStatistic: postMatchStatistics() }))
  // Reads the rows afresh at each call, because the click changes the list. Empty cells are
  // filtered out, so a break without a score leaves no trailing space.
  const rows = () =>
    page.findAll('ol > li').map((row) =>
      [...row.element.children]
        .map(({ textContent }) => textContent.replace('MATCH_STATISTIC_', '').trim())
        .filter(Boolean)
        .join(' '),
    )
  expect(texts('.post-match-statistic-timeline__timeline-mark--break')).toEqual(['HT', 'FT', 'ET'])
  // Before the list is expanded, the final result is its single row.
  expect(rows()).toEqual(['MATCH_COMPLETED_WITH_SCORE 2:2'])

  await page.get('.statistic-expand-button').trigger('click')
  // The goal at "45+2" comes before the half-time row, and the middle of extra time has no score.
  expect(rows()).toEqual([
    '10’ GOAL Gorin A.',
    '11’ Lange A.',
    '11’ Lange A.',
    '29’ DISABLED_GOAL Gorin A.',
    '45+2’ GOAL Gorin A.',
    'HALF_TIME 2:0',
    '57’ AUTOGOAL Gorin A.',
    '60’ Nord A. (Rivas A.)',
    '88’ GOAL Gorin A.',
    'FULL_TIME 2:2',
    'HALF_EXTRA_TIME',
    '110’ Lange A.',
    'FULL_EXTRA_TIME 2:2',
    'PENALTY_SHOOTOUT 4:3',
    'MATCH_COMPLETED_WITH_SCORE 2:2',
  ])
})
