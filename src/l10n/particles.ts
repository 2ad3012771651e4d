const digits = '영일이삼사오육칠팔구'

/**
 * Returns the final consonant of a word as its Unicode index in a Korean syllable: 0 for none, 8 for ㄹ. For Latin words
 * it depends on how Koreans pronounce most names with that ending.
 */
function finalConsonant(word: string): number {
  // Symbols and text in brackets at the end are not pronounced: "지수 (LUMINA)", "새봄♥".
  const last =
    word.replace(/\s*\([^()]*\)\s*$/, '').match(/(?:\p{Script=Latin}+|[가-힣]|\d)(?=[^\p{L}\p{N}]*$)/u)?.[0] ?? ''
  const syllable = digits[Number(last || NaN)] ?? last
  if (/[가-힣]/.test(syllable)) return (syllable.charCodeAt(0) - 0xac00) % 28
  if (/l$/i.test(last)) return 8
  return /(?:[mn]|ng|[aeiou](?:ck|[kpt]))$/i.test(last) ? 1 : 0
}

/** Appends the particle that fits the end of the word: 도윤재와, 서하린과; 서울로, 부산으로. */
export function withParticle(word: string, afterConsonant: string, afterVowel: string): string {
  const final = finalConsonant(word)
  const isOpen = final === 0 || (final === 8 && afterConsonant === '으로')
  return word + (isOpen ? afterVowel : afterConsonant)
}
