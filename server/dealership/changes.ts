import type { Row } from './tables';
import { now } from './times';

/** The columns of a record that say when and by whom it was changed last. */
export interface Changed {
  modify_time?: Row[string];
  modifier_id?: Row[string];
  /** The `modify_time` before this user began: all changes that one user makes in a row count as one. */
  modified_since?: Row[string];
}

/** Gives a time that is later than the last change, even within the same second. */
function timeAfter(before: Row[string], time: string): string {
  const last = String(before ?? '');
  if (time > last) return time;
  return last.includes('.') ? `${last}1` : `${last}.1`;
}

export function changedBy(userId: string, before: Changed | undefined, time = now()) {
  const isSame = before?.modifier_id === userId;
  const modified_since = isSame ? before.modified_since : before?.modify_time;
  return {
    modify_time: timeAfter(before?.modify_time, time),
    modifier_id: userId,
    modified_since: modified_since ?? null,
  };
}

/** Whether nobody has changed a record since it was read. */
export function isAsRead({ modify_time }: Changed, readTime: unknown): boolean {
  return (modify_time ?? '') === (readTime ?? '');
}

/** Whether nobody else has changed a record since a user has read it. His own changes don't count. */
export function isUnchanged(record: Changed, readTime: unknown, userId: string): boolean {
  const { modify_time, modifier_id, modified_since } = record;
  if (readTime === modify_time) return true;
  return modifier_id === userId && String(readTime ?? '') >= String(modified_since ?? '');
}
