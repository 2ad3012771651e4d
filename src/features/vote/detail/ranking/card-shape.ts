/** The frame of a ranking and its skeleton. */
export const cardShape = 'mx-auto mt-24 w-361 shrink-0 border rounded-t-70 rounded-b-40'
