/*
 * Replaces single Bengali texts for `bn_BD`; the others come from `bn`.
 */
import { partialTranslation } from './translation'

export const bnBD = partialTranslation({
  wantToKnowScore: 'আমার আর {0}-এর গুংহাপ স্কোর কত, জানতে চান?',
})
