/** The arch that frames a ranking, and its outline while it loads. */
export const cardShape = 'mx-auto mt-24 w-361 shrink-0 border rounded-t-70 rounded-b-40'
