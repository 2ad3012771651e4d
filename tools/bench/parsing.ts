import { VoteItemModel } from '#/models/vote'

/** Parses the rows the given number of times and returns the milliseconds of each run. */
function timeParsing(rows: readonly unknown[], times: number): number[] {
  return Array.from({ length: times }, () => {
    const start = performance.now()
    rows.map(VoteItemModel.fromJson)
    return performance.now() - start
  })
}

Object.assign(window, { timeParsing })
