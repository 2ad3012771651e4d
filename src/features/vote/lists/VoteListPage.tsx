/*
 * Lets the user filter votes by area and status and hands both choices to `VoteList`. The state
 * lives here, while the chips and the status selector only report changes.
 */
import { useState } from 'react'

import { useUserInfo } from '#/features/account'
import type { VoteStatus } from '#/models/vote'
import { QuorviFilterChip } from '#/ui/controls/FilterChip'

import { VoteList } from './VoteList'
import { VoteStatusSelector } from './VoteStatusSelector'

const areas = [
  { area: 'all', label: 'ALL' },
  { area: 'kpop', label: 'QUORVI' },
  { area: 'pic-chart', label: 'PIC CHART' },
  { area: 'musical', label: 'MUSICAL' },
  { area: 'spotlight', label: 'SPOTLIGHT' },
]

export function VoteListPage() {
  // Until the user data is there, the user counts as no admin.
  const isAdmin = useUserInfo().data?.isAdmin ?? false
  const [chosen, choose] = useState<VoteStatus>('active')
  const [area, setArea] = useState('all')
  // After a sign-out the status "debug" is no longer available.
  const status = chosen === 'debug' && !isAdmin ? 'active' : chosen
  // The key joins area and status, so a change of either mounts a new `VoteList`. Its position
  // then starts at 0 instead of pointing into the list shown before.
  return (
    <div className="flex h-full flex-col">
      <div className="flex shrink-0 gap-8 overflow-x-auto px-16 pt-16 no-scrollbar">
        {areas.map((choice) => (
          <QuorviFilterChip
            key={choice.area}
            label={choice.label}
            selected={choice.area === area}
            onSelected={() => setArea(choice.area)}
          />
        ))}
      </div>
      <div className="flex shrink-0 justify-end px-16 pt-8">
        <VoteStatusSelector status={status} onChanged={choose} isAdmin={isAdmin} />
      </div>
      <VoteList key={`${area} ${status}`} area={area} status={status} />
    </div>
  )
}
