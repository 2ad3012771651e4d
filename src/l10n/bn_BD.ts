import { partialTranslation } from './translation'

export const bnBD = partialTranslation({
  wantToKnowScore: 'আমি যদি আমার এবং {0} এর মধ্যে গং-হ্যাপ স্কোর জানতে চাই?',
})
