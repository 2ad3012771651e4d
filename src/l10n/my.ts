/*
 * Burmese texts, merged over the English ones for the locale `my`. Keys without an entry stay
 * English.
 */
import { partialTranslation } from './translation'

/**
 * Lists are joined with "၊" instead of a comma. `{0}` to `{2}` are filled by argument position, so
 * a reworded text must keep the numbers.
 */
export const my = partialTranslation({
  joinedByComma: '{0}၊ {1}',
  newVersionAvailable: 'ဗားရှင်းအသစ် ({0}) ကိုရနိုင်သည်။',
  minutesAgo: '{0} မိနစ်အကြာ',
  hoursAgo: '{0} လွန်ခဲ့သောနာရီ',
  daysAgo: '{0} လွန်ခဲ့သောရက်',
  fileTooLarge: '{0} သည် {1}MB အရွယ်အစားကန့်သတ်ချက်ထက်ကျော်လွန်သည်။',
  votesBehindFirst: 'ပထမနေရာထက် မဲ {0} မဲ နောက်ကျနေသည်!',
  candyAddedWithBalance: '{0}၊ {1} ထည့်သွင်းပြီး၊ လက်ရှိလက်ကျန် {2}',
  bonusCandyEarned: '+အပိုဆုကြယ်သကြားလုံး {0} ရရှိသည်',
  dailyLimitReached: 'တစ်နေ့အကန့်အသတ် ပြည့်သွားပါပြီ ({0}/{1})',
  replyingTo: '{0}... တုံ့ပြန်ခြင်း',
  wantToKnowScore: 'ငါနဲ့ {0} ကြားမှာ Goong-hap ရမှတ်ကိုငါသိချင်ရင်?',
})
