import { queryClient } from '#/backend/query-client'
import { serverNow } from '#/backend/server-clock'
import { int, record, text, type RecordOf } from '#/core/record'
import { userInfoProvider } from '#/features/account'
import { storedList } from '#/platform/preferences/stored-list'

/** A vote that nothing protects from being paid twice, and how much candy there was before it. */
const UnsettledVote = record('UnsettledVote', { userId: text, candy: int, sentAt: int })
type UnsettledVote = RecordOf<typeof UnsettledVote>

const votes = storedList('unsettled_votes', UnsettledVote)

/** In microseconds. What the server has not finished by then, its gateway has ended. */
const LONGEST_CALL = 150_000_000

function candyOf(userId: string): number {
  const { starCandy, starCandyBonus } = queryClient.getQueryData(userInfoProvider(userId).queryKey) ?? {}
  return (starCandy ?? 0) + (starCandyBonus ?? 0)
}

/** Whether the server can no longer count it. A clock that was set back must not keep it open for ever. */
const isOver = ({ sentAt }: { sentAt: number }, time = serverNow().micros) => Math.abs(time - sentAt) > LONGEST_CALL

/** An old vote is not in doubt: the balance that the person sees has been read since. */
export const isUnsettled = async (userId: string): Promise<boolean> =>
  (await votes.read()).some((vote) => vote.userId === userId && !isOver(vote))

/** Written down before a vote is sent: whatever happens to its answer, the next one waits until this one is settled. */
export async function openVote(userId: string): Promise<void> {
  await votes.change((before) => [...before, { userId, candy: candyOf(userId), sentAt: serverNow().micros }])
}

/** The server has said what became of it. */
export async function closeVote(userId: string): Promise<void> {
  await votes.change((before) => before.filter((vote) => vote.userId !== userId))
}

/**
 * Balance and totals are on screen as they were at `readAt`. Answers whether they stay so: the vote has been paid, or
 * the server will not count it any more.
 */
export async function settleVote(userId: string, readAt: number): Promise<boolean> {
  const candy = candyOf(userId)
  const isOpen = (vote: UnsettledVote) => vote.userId !== userId || (candy >= vote.candy && !isOver(vote, readAt))
  const open = await votes.change((before) => (before.every(isOpen) ? before : before.filter(isOpen)))
  return !open.some((vote) => vote.userId === userId)
}
