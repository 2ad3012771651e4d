/*
 * Gathers the native implementation of each network into one `Adverts` object.
 */
import type { Adverts } from './adverts'
import { admob } from './phone/admob'
import { pincrux, tapjoy } from './phone/missions'
import { pangle } from './phone/pangle'

export const adverts: Adverts = { admob, pangle, tapjoy, pincrux }
