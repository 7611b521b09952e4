/** One entry of a tree of choices. Only leaves can be chosen; what has children is a group. */
export interface TreeNode {
  value: string;
  text: string;
  nodes: readonly TreeNode[];
  parent?: TreeNode;
}

/** A record that names its parent. Ids may come as a number here and as a text there. */
export interface TreeRecord {
  id?: string | number | null;
  parentId?: string | number | null;
  code: string;
  meaning: string;
}

/**
 * Builds the tree of flat records. Roots are those without a `parentId`; null or "" is a parent that doesn't exist.
 * Each record is placed once, so records that are their own ancestors do no harm.
 */
export function toTreeNode(records: readonly TreeRecord[]): TreeNode[] {
  const waiting = new Set(records.filter((record) => record.parentId !== undefined));
  const make = ({ id, code, meaning }: TreeRecord, parent?: TreeNode): TreeNode => {
    const hasId = id !== undefined && id !== null;
    const children = [...waiting].filter((record) => hasId && String(record.parentId) === String(id));
    for (const child of children) waiting.delete(child);
    const node: TreeNode = { value: code, text: meaning, nodes: [], parent };
    node.nodes = children.map((child) => make(child, node));
    return node;
  };
  return records.filter((record) => record.parentId === undefined).map((record) => make(record));
}

/** The first node with this value, a group before what it holds. */
export function findTreeNode(nodes: readonly TreeNode[], value: string): TreeNode | undefined {
  for (const node of nodes) {
    const found = String(node.value) === String(value) ? node : findTreeNode(node.nodes, value);
    if (found) return found;
  }
  return undefined;
}

/** The rows to draw while some groups are open, each with its depth. */
export function visibleRows(
  nodes: readonly TreeNode[],
  open: ReadonlySet<TreeNode>,
  depth = 0,
): { node: TreeNode; depth: number }[] {
  return nodes.flatMap((node) => [
    { node, depth },
    ...(open.has(node) ? visibleRows(node.nodes, open, depth + 1) : []),
  ]);
}
