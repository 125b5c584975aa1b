/*
 * Checks which addresses the tree knows and which rule an incomplete one leads to. The sample tree
 * has a category without sections and a section without rules, placed before filled ones, so the
 * search has to pass over both.
 */
import { expect, it } from 'vitest'
import { findFirstRule, isInTree, toRulesTree } from './rulesTree'

const section = (id: string, ...rules: string[]) => ({
  id,
  caption: id,
  children: rules.map((rule) => ({ id: rule, caption: rule, contentPageKey: rule })),
})
const tree = toRulesTree({
  rules: [
    { id: 'bare', caption: '', children: null },
    {
      id: 'bets',
      caption: '',
      children: [section('news'), section('general', 'who', 'age'), section('live', 'delay')],
    },
    { id: 'money', caption: '', children: [section('in', 'cards')] },
  ],
})

function addressOf(path: string) {
  // Splitting an empty path gives one empty string, so all three levels end up empty, which means
  // the whole tree.
  const [levelOneId = '', levelTwoId = '', levelThreeId = ''] = path.split('/')
  return { levelOneId, levelTwoId, levelThreeId }
}

it.each([
  { path: '', first: 'bets/general/who' },
  { path: 'money', first: 'money/in/cards' },
  { path: 'bets/live', first: 'bets/live/delay' },
  { path: 'bare', first: undefined },
  { path: 'bets/news', first: undefined },
])('the first rule below $path is $first', ({ path, first }) => {
  expect(isInTree(tree, addressOf(path))).toBe(true)
  expect(findFirstRule(tree, addressOf(path))).toEqual(first && addressOf(first))
})

// Each level is sought only below the one before: `general` exists under `bets` but not under
// `money`, and `/general` names a section without any category.
it.each(['chess', 'money/general', 'bets/general/delay', '/general'])('%s is not in the tree', (path) => {
  expect(isInTree(tree, addressOf(path))).toBe(false)
})
