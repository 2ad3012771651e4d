/*
 * Bengali texts, merged over the English ones for both `bn` and `bn_BD`. A key that is left out
 * here appears in English.
 */
import { partialTranslation } from './translation'

/**
 * The numbers are argument positions: `minutesAgo(3)` fills `{0}` with 3.
 */
export const bn = partialTranslation({
  joinedByComma: '{0}, {1}',
  newVersionAvailable: 'একটি নতুন সংস্করণ ({0}) উপলব্ধ।',
  minutesAgo: '{0} মিনিট আগে',
  hoursAgo: '{0} ঘন্টা আগে',
  daysAgo: '{0} দিন আগে',
  fileTooLarge: '{0}__ {1}mb আকারের সীমা ছাড়িয়ে গেছে।',
  votesBehindFirst: '১ম স্থান থেকে {0} ভোট পিছিয়ে!',
  candyAddedWithBalance: '{0}, যোগ হয়েছে {1}, বর্তমান ব্যালেন্স {2}',
  bonusCandyEarned: '+বোনাস স্টার ক্যান্ডি {0} অর্জিত',
  dailyLimitReached: 'দৈনিক সীমা পূর্ণ হয়েছে ({0}/{1})',
  replyingTo: '{0}...',
  wantToKnowScore: 'আমার এবং {0}-এর মধ্যে গুংহাপ স্কোর জানতে চান?',
})
