import type { ReportedException, StackFrame } from './report'

/** The browsers' messages for a failed request. Its type is TypeError, as for a bug in the code. */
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

/** Returns the type and the text by which `noise.ts` filters the reports. */
export function describeException(error: unknown): ReportedException {
  if (!(error instanceof Error)) {
    const value = typeof error === 'string' ? error : (JSON.stringify(error) ?? 'undefined')
    return { type: typeof error === 'string' ? 'String' : 'Object', value, frames: [] }
  }
  const isLost = error.name === 'TypeError' && lostConnection.test(error.message)
  return { type: isLost ? 'ClientException' : error.name, value: String(error), frames: framesOf(error) }
}
