/** How it stands with something that was asked of a server, whatever it is. Signals serve as the functions. */
export interface AnswerState {
  /** The user waits for it. */
  readonly isLoading: () => boolean;
  /** There is nothing to show, since it didn't come. */
  readonly hasFailed: () => boolean;
  /** It has, since the user may not see it: asking again won't help. */
  readonly isForbidden: () => boolean;
  /** It came, and there is nothing in it. */
  readonly empty: () => boolean;
  /** Asks once more for what failed, or for what nobody has asked for yet. */
  retry(): void;
}

/** One value that was asked for, or is known anyway. */
export interface Answer<Value> extends AnswerState {
  readonly value: () => Value | undefined;
}

/** For what needs no asking, where something asked for may stand too. */
export function known<Value>(value: Value): Answer<Value> {
  const no = () => false;
  return {
    value: () => value,
    isLoading: no,
    hasFailed: no,
    isForbidden: no,
    empty: no,
    retry: () => undefined,
  };
}

/** What follows from an answer, such as the options in some base data. */
export function derive<Value, Derived>(
  answer: Answer<Value>,
  from: (value: Value) => Derived,
): Answer<Derived> {
  const value = () => {
    const known = answer.value();
    return known === undefined ? undefined : from(known);
  };
  return {
    value,
    isLoading: answer.isLoading,
    hasFailed: answer.hasFailed,
    isForbidden: answer.isForbidden,
    empty: () => !(value() as { length?: number } | undefined)?.length && !!answer.value(),
    retry: () => answer.retry(),
  };
}
