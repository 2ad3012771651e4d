import { VoteItemModel } from '#/models/vote'

/** How many milliseconds it takes to read the rows into records, each time anew. */
function timeReading(rows: readonly unknown[], times: number): number[] {
  return Array.from({ length: times }, () => {
    const start = performance.now()
    rows.map(VoteItemModel.fromJson)
    return performance.now() - start
  })
}

Object.assign(window, { timeReading })
