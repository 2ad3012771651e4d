const digits = '영일이삼사오육칠팔구'

/**
 * The consonant on which a word ends, numbered as Unicode numbers them in a syllable: 0 for none, 8 for ㄹ. Latin words
 * go by how Koreans say most names that end so.
 */
function finalConsonant(word: string): number {
  // What stands in brackets or is only a sign is not heard: "지수 (LUMINA)", "새봄♥".
  const last =
    word.replace(/\s*\([^()]*\)\s*$/, '').match(/(?:\p{Script=Latin}+|[가-힣]|\d)(?=[^\p{L}\p{N}]*$)/u)?.[0] ?? ''
  const syllable = digits[Number(last || NaN)] ?? last
  if (/[가-힣]/.test(syllable)) return (syllable.charCodeAt(0) - 0xac00) % 28
  if (/l$/i.test(last)) return 8
  return /(?:[mn]|ng|[aeiou](?:ck|[kpt]))$/i.test(last) ? 1 : 0
}

/** A word with its particle: 도윤재와, 서하린과; 서울로, 부산으로. */
export function withParticle(word: string, afterConsonant: string, afterVowel: string): string {
  const final = finalConsonant(word)
  const isOpen = final === 0 || (final === 8 && afterConsonant === '으로')
  return word + (isOpen ? afterVowel : afterConsonant)
}
