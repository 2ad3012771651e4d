import crown1 from './crown-1.svg'
import crown2 from './crown-2.svg'
import crown3 from './crown-3.svg'

/** Ranks 1 to 3 wear a crown with their number on it. */
export const CROWNS = [crown1, crown2, crown3] as const
