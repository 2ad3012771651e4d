import { queryOptions, useQuery } from '@tanstack/react-query'

import { query } from '#/backend'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import { VoteModel } from '#/models/vote'
import { push, usePageChrome, voteDetailPage } from '#/navigation'

const runningVotesProvider = queryOptions({
  queryKey: ['runningVotesProvider'],
  queryFn: async () => {
    const time = new Date().toISOString()
    const rows = await query((db) =>
      db.from('vote').select('*').lte('start_at', time).gt('stop_at', time).is('deleted_at', null).order('stop_at'),
    )
    return rows.map(VoteModel.fromJson)
  },
})

/** The running votes. */
export function HomePage() {
  const t = useTexts()
  const { data: votes } = useQuery(runningVotesProvider)
  usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: false })
  return (
    <div className="h-full overflow-y-auto p-16">
      <h2 className="mb-12 text-18/26 font-bold">{t.currentVote}</h2>
      <ul className="grid gap-12">
        {votes?.map((vote) => (
          <li key={vote.id}>
            <button
              type="button"
              onClick={() => push(voteDetailPage({ voteId: vote.id }))}
              className="press w-full rounded-20 p-16 text-left inset-ring-1 inset-ring-primary/30"
            >
              {getLocaleTextFromJson(vote.title)}
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
