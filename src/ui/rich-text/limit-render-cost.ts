/**
 * A text of strangers as a phone can draw it at once: thousands of accents on one letter, or a word that never ends, keep
 * it busy for many seconds.
 */
export const limitRenderCost = (text: string): string =>
  text.replace(/([\p{M}\p{Emoji_Modifier}]{20})[\p{M}\p{Emoji_Modifier}]+/gu, '$1').replace(/\S{1000}/gu, '$&\u200b') // no space, and yet a line may end there
