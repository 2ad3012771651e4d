/*
 * Spanish texts, merged over the English ones, so a key without an entry here appears in English.
 */
import { partialTranslation } from './translation'

/**
 * A placeholder may stand anywhere in the sentence, but its number must keep matching the caller's
 * argument: in `fileTooLarge`, `{0}` is the file and `{1}` the limit.
 */
export const es = partialTranslation({
  joinedByComma: '{0}, {1}',
  newVersionAvailable: 'Una nueva versión ({0}) está disponible.',
  minutesAgo: '{0} hace minutos',
  hoursAgo: '{0} Horas hace',
  daysAgo: '{0} hace días',
  fileTooLarge: '{0} excede el límite de tamaño {1}MB.',
  votesBehindFirst: '{0} votos detrás del n.º 1',
  candyAddedWithBalance: '{0}, acreditado {1}, saldo actual {2}',
  bonusCandyEarned: '+Caramelo de Estrella de Bonificación {0} obtenido',
  dailyLimitReached: 'Has alcanzado el límite diario ({0}/{1})',
  replyingTo: 'Respondiendo a {0}…',
  wantToKnowScore: 'Si quiero saber el puntaje de goong-hap entre mí y el {0}?',
})
