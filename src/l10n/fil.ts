/*
 * Filipino texts that replace the English ones of the same key when the locale is `fil`. Keys
 * without an entry stay English.
 */
import { partialTranslation } from './translation'

/**
 * `dailyLimitReached` and `candyAddedWithBalance` take several values, so swapping their numbers
 * would show them in the wrong place.
 */
export const fil = partialTranslation({
  joinedByComma: '{0}, {1}',
  newVersionAvailable: 'Magagamit ang isang bagong bersyon ({0}).',
  minutesAgo: '{0} minuto ang nakakaraan',
  hoursAgo: '{0} oras na ang nakakaraan',
  daysAgo: '{0} araw na ang nakakaraan',
  fileTooLarge: 'Ang {0} ay lumampas sa limitasyon ng laki ng {1}MB.',
  votesBehindFirst: '{0} boto ang agwat sa #1!',
  candyAddedWithBalance: '{0}, naidagdag {1}, kasalukuyang balanse {2}',
  bonusCandyEarned: '+Bonus Star Candy {0} na nakuha',
  dailyLimitReached: 'Naabot na ang limitasyon kada araw ({0}/{1})',
  replyingTo: 'Sumagot sa {0}...',
  wantToKnowScore: 'Kung nais kong malaman ang marka ng goong-hap sa pagitan ko at ng {0}?',
})
