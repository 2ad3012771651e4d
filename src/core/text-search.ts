const initials = 'ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ'
const firstSyllable = 0xac00
const syllablesPerInitial = 588

/** "서하린" as "ㅅㅎㄹ"; whatever is no Korean syllable stays. */
const extractKoreanInitials = (text: string): string =>
  text.replace(
    /[가-힣]/g,
    (syllable) => initials[Math.floor((syllable.charCodeAt(0) - firstSyllable) / syllablesPerInitial)]!,
  )

const isKoreanInitialsQuery = (query: string): boolean => /^[ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ\s]+$/.test(query)

const withoutBlanks = (text: string) => text.replace(/\s/g, '')

/** Whether a text contains the query in any letter case, or a Korean one the initials that the query is made of. */
export function matchesSearchQuery(text: string, query: string): boolean {
  if (text === '' || query === '') return false
  if (text.toLowerCase().includes(query.toLowerCase())) return true
  return isKoreanInitialsQuery(query) && withoutBlanks(extractKoreanInitials(text)).includes(withoutBlanks(query))
}

/** Whether a query says enough to ask for; signs alone do not. */
export const isSearchableQuery = (query: string): boolean => /[^\s,():*]/.test(query)

/** A name, by language. */
type Name = Readonly<Record<string, unknown>> | null | undefined

/** The text in which a query is found, of all the languages that a name is stored in. */
export const findMatchingName = (name: Name, query: string): string | undefined =>
  Object.values(name ?? {}).find((text) => typeof text === 'string' && matchesSearchQuery(text, query)) as
    | string
    | undefined

/** The one rule by which people find artists and candidates: as they read the name, or that of the group. */
export const isFoundIn = (names: readonly Name[], query: string): boolean =>
  names.some((name) => findMatchingName(name, query) !== undefined)

interface TextRun {
  readonly text: string
  readonly isMatch: boolean
}

/** The text cut into what matches the query and what lies between; found by its initials it matches as a whole. */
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
