import type { StaffMember } from './company';
import type { Row } from './tables';

/** What the server itself keeps in a follow-up, whichever way it came about. It stays with whoever planned it. */
export function completeFollowUp(followUp: Row, { extend }: StaffMember): Row {
  const isDone = !!followUp['real_back_time'];
  return {
    ...followUp,
    owner_id: followUp['owner_id'] ?? extend.userId,
    backer: followUp['backer'] || (isDone ? extend.userName : null),
    back_status: isDone ? '已跟进' : '待跟进',
    check_status: followUp['check_status'] ?? '待检查',
  };
}
