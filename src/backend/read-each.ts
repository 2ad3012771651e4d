import { errorReporter } from '#/platform/error-reporter'

/** Reads the rows that came. One that cannot be read does not take the others with it; when none can, that is a failure. */
export function readEach<Json, Row>(rows: readonly Json[], read: (row: Json) => Row): Row[] {
  const failures: unknown[] = []
  const readable = rows.flatMap((row) => {
    try {
      return [read(row)]
    } catch (error) {
      failures.push(error)
      return []
    }
  })
  if (failures.length === 0) return readable
  if (readable.length === 0) throw failures[0]
  void errorReporter.captureException(failures[0])
  return readable
}
