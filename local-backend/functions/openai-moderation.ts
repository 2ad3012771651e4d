/*
 * Answers moderation requests from a single pattern match, without calling a provider.
 */
import { errorResponse, type EdgeFunction } from '../server/edge-function'

const categories = [
  'sexual',
  'hate',
  'harassment',
  'self-harm',
  'sexual/minors',
  'hate/threatening',
  'violence/graphic',
  'self-harm/intent',
  'self-harm/instructions',
  'harassment/threatening',
  'violence',
]

/** Checks a text before it is published. The local backend flags only the words "금칙어" and "forbidden". */
export const handle: EdgeFunction = async ({ body, userId }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
  const { text } = body
  if (typeof text !== 'string') return errorResponse(400, 'text must be a string')
  // Matches anywhere in the text and ignores case, so "Forbidden" is flagged too.
  const flagged = /금칙어|forbidden/i.test(text)
  // Builds an object with one entry per category. A flagged text sets only `harassment`, to true
  // and 0.98; the others stay false and 0.01.
  const each = <T>(value: (category: string) => T) => Object.fromEntries(categories.map((name) => [name, value(name)]))
  return Response.json({
    data: {
      flagged,
      categories: each((name) => flagged && name === 'harassment'),
      category_scores: each((name) => (flagged && name === 'harassment' ? 0.98 : 0.01)),
    },
    source: 'provider',
  })
}
