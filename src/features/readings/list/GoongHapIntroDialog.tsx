/*
 * Explains goonghap in a modal dialog: a decorated heading, four features with an emoji each, the
 * twelve birth times with their animals, and a button that closes it. The content is fixed apart
 * from the translated texts, and closing returns no value to the opener. The height is limited to
 * 85% of the viewport, with the heading and the button kept at full size while the middle part
 * takes the remaining space.
 */
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { Wave } from '#/ui/dialogs/Wave'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'

/** Only the part between heading and button scrolls. */
export function GoongHapIntroDialog() {
  const t = useTexts()
  const { close } = useOverlay()
  // Emoji, title and explanation. The emoji is also the React key of its section, so a new entry
  // needs one that is not used yet. It is hidden from screen readers, because the title already
  // says what the section is about.
  const features = [
    ['🏯', t.koreanTradition, t.koreanTraditionExplanation],
    ['🎤', t.chemistryWithArtists, `${t.chemistryWithArtistsExplanation} 🌟`],
    ['💕', t.newWayToEnjoyFandom, `${t.newWayToEnjoyFandomExplanation} 😆`],
    ['🐲', t.zodiacAnimalsAndTime, t.birthTimeExplanation],
  ] as const
  // In the traditional order of the zodiac, from rat to pig, which is also the order on screen.
  // The translated text serves as the React key, so the twelve texts must differ from each other
  // in each language.
  const times = [
    t.timeOfRat,
    t.timeOfOx,
    t.timeOfTiger,
    t.timeOfRabbit,
    t.timeOfDragon,
    t.timeOfSnake,
    t.timeOfHorse,
    t.timeOfSheep,
    t.timeOfMonkey,
    t.timeOfRooster,
    t.timeOfDog,
    t.timeOfPig,
  ]
  return (
    <ModalDialog
      label={t.whatIsGoonghap}
      className="flex max-h-[85dvh] w-[calc(100vw---spacing(32))] max-w-360 flex-col overflow-hidden rounded-40 bg-white"
    >
      <header className="relative shrink-0 bg-primary px-24 pt-20 pb-32 text-center text-on-primary">
        <div className="flex items-center justify-between gap-4 px-8 text-[length:--spacing(14)]">
          <span aria-hidden>✨</span>
          <h2 className="text-26 font-bold">
            궁합 <span className="text-18 text-secondary">宮合</span>
          </h2>
          <span aria-hidden>💜</span>
        </div>
        <p>Goong-Hap ⭐</p>
        <p className="mt-8 font-semibold">{t.destinyWithMyFavorite} 💫</p>
        <span className="absolute inset-x-0 -bottom-px text-white">
          <Wave className="h-16" />
        </span>
      </header>
      <div ref={scrollByKeys} className="grid min-h-0 grow gap-16 overflow-y-auto px-16 py-12">
        {features.map(([emoji, title, description]) => (
          <section key={emoji} className="flex gap-12">
            <span aria-hidden className="grid size-[2em] shrink-0 place-items-center rounded-full bg-point/15 text-22">
              {emoji}
            </span>
            <div className="min-w-0">
              <h3 className="font-bold">{title}</h3>
              <p className="mt-2 text-12/18 text-grey-700">{description}</p>
            </div>
          </section>
        ))}
        <section className="rounded-20 bg-grey-100 p-16 text-center">
          <h3 className="font-bold">{t.animalsByBirthTime}</h3>
          <ul className="mt-12 flex flex-wrap justify-center gap-6">
            {times.map((time) => (
              <li key={time} className="rounded-full bg-white px-10 py-4 text-11/16 inset-ring-1 inset-ring-grey-200">
                {time}
              </li>
            ))}
          </ul>
        </section>
        <p className="text-center text-12/18 text-grey-700">🔮 {t.justForFun} ✨</p>
      </div>
      <QuorviActionButton label={t.confirm} onPressed={() => close()} className="m-16 mt-8 shrink-0" />
    </ModalDialog>
  )
}
