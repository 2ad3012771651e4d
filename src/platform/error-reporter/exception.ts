import type { ReportedException, StackFrame } from './report'

/** What the browsers say when an address was not reached; they call it a TypeError, like a mistake in the code. */
const lostConnection = /failed to fetch|load failed|networkerror when|fetch failed/i

function framesOf({ stack = '' }: Error): readonly StackFrame[] {
  return stack
    .split('\n')
    .filter((line) => /:\d+:\d+\)?$/.test(line))
    .map((line) => ({
      function: /^\s*(?:at (?:async )?)?([^\s@(]+)(?: \(|@)/.exec(line)?.[1] ?? '',
      inApp: !line.includes('node_modules'),
    }))
}

/** An error as the report names it; its text holds everything that the error can say. */
export function describeException(error: unknown): ReportedException {
  if (!(error instanceof Error)) {
    const value = typeof error === 'string' ? error : (JSON.stringify(error) ?? 'undefined')
    return { type: typeof error === 'string' ? 'String' : 'Object', value, frames: [] }
  }
  const isLost = error.name === 'TypeError' && lostConnection.test(error.message)
  return { type: isLost ? 'ClientException' : error.name, value: String(error), frames: framesOf(error) }
}
