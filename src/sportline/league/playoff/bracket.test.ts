/*
 * Checks the playoff helpers on small made-up brackets: which rounds can unfold, what remains when
 * they are folded, how blocks are paired and how scores are read from the matches of a tie. The
 * fixtures fill in only the fields that the helpers read.
 */
import type { LeaguePlayoffBlock, LeaguePlayoffRound } from '@/api'
import { expect, it } from 'vitest'
import { canExpandRounds, foldRounds, getMatchesHistory, getMatchScores, pairBlocks } from './bracket'

/**
 * Each number is a count of ties. The blocks themselves are undefined, which is enough because
 * folding only counts and slices them.
 */
const roundsOf = (...ties: number[]) => ties.map((length) => ({ blocks: Array.from({ length }) }) as LeaguePlayoffRound)
const match = (resultScore: string, ...names: string[]) => ({
  resultScore,
  teams: names.map((name) => ({ id: name, name })),
})

it.each([
  { ties: [2, 1], canExpand: false, folded: [2, 1] },
  { ties: [3], canExpand: true, folded: [2] },
  { ties: [8, 4, 2, 1], canExpand: true, folded: [2, 1] },
  { ties: [], canExpand: false, folded: [] },
])('folds rounds of $ties to $folded', ({ ties, canExpand, folded }) => {
  expect(canExpandRounds(roundsOf(...ties))).toBe(canExpand)
  expect(foldRounds(roundsOf(...ties)).map(({ blocks }) => blocks?.length)).toEqual(folded)
})

it.each([
  { blocks: [], pairs: [] },
  { blocks: [1], pairs: [[1]] },
  {
    blocks: [1, 2, 3],
    pairs: [
      [1, 2],
      [3, undefined],
    ],
  },
])('pairs the blocks $blocks', ({ blocks, pairs }) => {
  expect(pairBlocks(blocks)).toStrictEqual(pairs)
})

it('gives each team its own goals in both legs, and a match without a score only its history row', () => {
  const matches = [match('2:1', 'North', 'FC'), match('3:0', 'FC', 'North'), match('1:', 'North', 'FC')]
  const block = { matches } as LeaguePlayoffBlock

  // North hosts the first leg, so it has the 2 of 2:1, and is the guest in the second, so it has
  // the 0 of 3:0. The third match has no full score and drops out here.
  expect(getMatchScores(block).map((goals) => goals.get('North'))).toEqual(['2', '0'])
  expect(getMatchesHistory(block).at(-1)).toEqual({ date: '', names: ['Nor', 'FC'], scores: ['', ''] })
})
