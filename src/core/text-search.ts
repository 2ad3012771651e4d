const initials = 'ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ'
const firstSyllable = 0xac00
const syllablesPerInitial = 588

/** "서하린" becomes "ㅅㅎㄹ". Other characters stay. */
const extractKoreanInitials = (text: string): string =>
  text.replace(
    /[가-힣]/g,
    (syllable) => initials[Math.floor((syllable.charCodeAt(0) - firstSyllable) / syllablesPerInitial)]!,
  )

const isKoreanInitialsQuery = (query: string): boolean => /^[ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ\s]+$/.test(query)

const withoutBlanks = (text: string) => text.replace(/\s/g, '')

/** Case-insensitive search. A query of Korean initials ("ㅅㅎㄹ") also matches the initials of the text. */
export function matchesSearchQuery(text: string, query: string): boolean {
  if (text === '' || query === '') return false
  if (text.toLowerCase().includes(query.toLowerCase())) return true
  return isKoreanInitialsQuery(query) && withoutBlanks(extractKoreanInitials(text)).includes(withoutBlanks(query))
}

/** Whether the query is worth a request: spaces and punctuation alone are not. */
export const isSearchableQuery = (query: string): boolean => /[^\s,():*]/.test(query)

/** By language code. */
type Name = Readonly<Record<string, unknown>> | null | undefined

/** Returns the first translation of the name that matches the query. */
export const findMatchingName = (name: Name, query: string): string | undefined =>
  Object.values(name ?? {}).find((text) => typeof text === 'string' && matchesSearchQuery(text, query)) as
    | string
    | undefined

/** The search rule for artists and candidates: the name or the group matches, in any language. */
export const isFoundIn = (names: readonly Name[], query: string): boolean =>
  names.some((name) => findMatchingName(name, query) !== undefined)

interface TextRun {
  readonly text: string
  readonly isMatch: boolean
}

/** Splits the text into matches and the text between them. A match by initials covers the whole text. */
export function findMatches(text: string, query: string): readonly TextRun[] {
  const sought = query.toLowerCase()
  const lowered = text.toLowerCase()
  if (sought === '' || !lowered.includes(sought)) return [{ text, isMatch: matchesSearchQuery(text, query) }]
  const runs: TextRun[] = []
  let end = 0
  for (let start = lowered.indexOf(sought); start >= 0; start = lowered.indexOf(sought, end)) {
    if (start > end) runs.push({ text: text.slice(end, start), isMatch: false })
    end = start + sought.length
    runs.push({ text: text.slice(start, end), isMatch: true })
  }
  if (end < text.length) runs.push({ text: text.slice(end), isMatch: false })
  return runs
}
