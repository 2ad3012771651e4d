/**
 * For `structuralSharing` of a query that returns rows: an equal row keeps its identity, even at another index, so that
 * only changed rows re-render. TanStack Query's own sharing compares by index.
 */
export const shareEqualRows =
  <Row>(equals: (a: Row, b: Row) => boolean, idOf: (row: Row) => number | string) =>
  (before: unknown, after: unknown) => {
    const old = (before ?? []) as readonly Row[]
    const byId = new Map(old.map((row) => [idOf(row), row]))
    const rows = (after as readonly Row[]).map((row) => {
      const was = byId.get(idOf(row))
      return was !== undefined && equals(was, row) ? was : row
    })
    return before && rows.length === old.length && rows.every((row, index) => row === old[index]) ? before : rows
  }
