/*
 * Checks that flat records become a tree through their ids and parent ids, and that a search in it
 * returns nodes linked to their groups.
 */
import { findTreeNode, toTreeNode, type TreeNode } from './tree';

/**
 * Writes a tree as one line, with children in brackets, so that a(b(c)) shows the nesting.
 */
const outline = (nodes: readonly TreeNode[]): string =>
  nodes.map(({ value, nodes }) => value + (nodes.length ? `(${outline(nodes)})` : '')).join(' ');

const record = (code: string, id?: string | number, parentId?: string | number | null) => ({
  code,
  meaning: `${code}类`,
  ...(id !== undefined && { id }),
  ...(parentId !== undefined && { parentId }),
});

// In the circle, b and c name each other as parent; neither is a root, so the building never
// reaches them.
test.each([
  [
    'numbers and texts are the same id',
    [record('a', 12), record('b', '3', '12'), record('c', 4, 3)],
    'a(b(c))',
  ],
  ['only a missing parent makes a root', [record('a', 7), record('b', 8, null), record('c', 9, '')], 'a'],
  ['a circle is left out', [record('a', 1), record('b', 2, 3), record('c', 3, 2)], 'a'],
  ['a record without an id has no children', [record('a'), record('b', 1)], 'a b'],
])('%s', (_, records, expected) => {
  expect(outline(toTreeNode(records))).toBe(expected);
});

test('a node is found with the groups that lead to it', () => {
  const tree = toTreeNode([record('a', 1), record('b', 2, 1)]);
  // Matching only the named properties avoids spelling out the parent's `nodes`, which lead back
  // to b.
  expect(findTreeNode(tree, 'b')).toMatchObject({ text: 'b类', parent: { value: 'a' } });
  expect(findTreeNode(tree, 'c')).toBeUndefined();
});
