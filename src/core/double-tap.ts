/** In milliseconds: the second half of a double tap follows the first within this time. */
export const DOUBLE_TAP = 600
