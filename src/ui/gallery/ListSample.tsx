/*
 * Shows PagedList in a state picked with filter chips. The chosen behaviour goes into both the
 * query key and samplePage, which makes up numbers, returns nothing or throws after a pause.
 * PagedList then draws whatever state the query reaches.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { pause } from '#/core/pause'
import { useTexts } from '#/l10n'

import { QuorviFilterChip } from '../controls/FilterChip'
import { QuorviListItem } from '../controls/ListItem'
import { PagedList } from '../lists/PagedList'
import { Row } from './Section'

const behaviours = ['rows', 'failing page', 'failing', 'empty', 'loading'] as const
type Behaviour = (typeof behaviours)[number]

/**
 * Pages count from 0 and hold 30 consecutive numbers, so page 2 gives 60 to 89 and each row can be
 * its own key. With 'failing page', pages 0 and 1 succeed and the third throws below 60 loaded
 * rows.
 */
async function samplePage(behaviour: Behaviour, page: number): Promise<readonly number[]> {
  await pause(behaviour === 'loading' ? 1e9 : 700)
  if (behaviour === 'failing' || (behaviour === 'failing page' && page === 2)) throw new Error('Simulated failure')
  return behaviour === 'empty' ? [] : Array.from({ length: 30 }, (_, index) => page * 30 + index)
}

export function ListSample() {
  const t = useTexts()
  const [behaviour, setBehaviour] = useState<Behaviour>('rows')
  const query = useInfiniteQuery({
    queryKey: ['ListSample', behaviour],
    queryFn: ({ pageParam }) => samplePage(behaviour, pageParam),
    initialPageParam: 0,
    // The number of loaded pages is also the next zero-based page. An empty page or the fifth one
    // ends the list, at 150 rows.
    getNextPageParam: (last, pages) => (last.length > 0 && pages.length < 5 ? pages.length : undefined),
  })
  const header = (
    <div className="p-16">
      <Row>
        {behaviours.map((label) => (
          <QuorviFilterChip
            key={label}
            label={label}
            selected={behaviour === label}
            onSelected={() => setBehaviour(label)}
          />
        ))}
      </Row>
    </div>
  )
  return (
    <PagedList query={query} keyOf={(row) => row} header={header}>
      {(row) => (
        <div className="px-16">
          <QuorviListItem title={t.rank(row + 1)} onTap={() => {}} />
        </div>
      )}
    </PagedList>
  )
}
