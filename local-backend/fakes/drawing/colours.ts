/** A colour and its second tone: shade, shine or trim. */
export type Tones = readonly [string, string]

/**
 * `figure` appends the first three pairs a second time, so each of them has 2 of 8 chances and the
 * last two have 1 of 8. Moving a row changes how frequent its tone is.
 */
export const SKIN: readonly Tones[] = [
  ['#FFE3D3', '#F5BFA8'],
  ['#FCD9C2', '#EDB296'],
  ['#F6CBAE', '#E0A282'],
  ['#E8B28F', '#CB8C68'],
  ['#B97E5C', '#96603F'],
]
/**
 * Repeated rows are weights: the first two colours have 2 of 12 chances each, the others 1 of 12.
 */
export const HAIR: readonly Tones[] = [
  ['#2B2230', '#57465F'],
  ['#2B2230', '#57465F'],
  ['#3B2925', '#6E4F45'],
  ['#3B2925', '#6E4F45'],
  ['#5B382B', '#8C5D46'],
  ['#84533A', '#B57D59'],
  ['#D9A766', '#F2CF95'],
  ['#B9573F', '#E08763'],
  ['#E58FA0', '#F9BFC6'],
  ['#8D7BC9', '#B9ABE8'],
  ['#8C97AC', '#BAC4D4'],
  ['#3E4C74', '#6C7DAD'],
]
export const GROUND: readonly Tones[] = [
  ['#FFC9A8', '#FFDCC5'],
  ['#FFD88C', '#FFE7B5'],
  ['#FFA78F', '#FFC1AE'],
  ['#F6B9C6', '#FBD2DA'],
  ['#CFC2FF', '#E1D9FF'],
  ['#A68DF8', '#BFABFC'],
  ['#A9C1F5', '#C6D6FA'],
  ['#A8D5C0', '#C7E6D8'],
  ['#EBDCCB', '#F6ECE1'],
]
export const CLOTH: readonly Tones[] = [
  ['#FFFFFF', '#E4DEEA'],
  ['#2E2740', '#4A4063'],
  ['#5329CC', '#7450E4'],
  ['#F4694F', '#FF8F78'],
  ['#F6F0E4', '#DDD2BE'],
  ['#4A6FB5', '#7093D3'],
  ['#3F8270', '#62A492'],
  ['#F2B33A', '#FFD074'],
  ['#8A3350', '#AE5572'],
]
