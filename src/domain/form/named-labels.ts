/**
 * The labels that a message names. A label inside a longer one doesn't count: "客户名称" doesn't name "名称" too. A single
 * character has to stand alone, since "市" is part of many words.
 */
export function namedLabels(message: string, labels: readonly string[]): Set<string> {
  const named = new Set<string>();
  let rest = message;
  for (const label of [...labels].sort((a, b) => b.length - a.length)) {
    const isNamed = label.length > 1 ? rest.includes(label) : rest.split(/[\s,，、]/).includes(label);
    if (!label || !isNamed) continue;
    named.add(label);
    rest = rest.replaceAll(label, '\n');
  }
  return named;
}
