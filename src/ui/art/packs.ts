import pack1 from './pack-1.svg'
import pack2 from './pack-2.svg'
import pack3 from './pack-3.svg'
import pack4 from './pack-4.svg'
import pack5 from './pack-5.svg'

/** Images of star candy products, from the smallest to the largest. */
export const CANDY_PACKS = [pack1, pack2, pack3, pack4, pack5] as const
