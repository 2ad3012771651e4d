/*
 * Heads the list with the title, a button that opens the explanation of goonghap, and one that
 * starts a new reading.
 */
import { useTexts } from '#/l10n'
import { show } from '#/navigation'
import reading from '#/ui/art/reading.svg'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { PlusIcon } from '#/ui/icons'

import { goonghapIntroDialog } from './intro-dialog'

/**
 * `onNew` comes from the page, because where a new reading starts depends on which artist's list
 * is shown. The page uses the same function for its empty state.
 */
export function ListHeader({ onNew }: { onNew: () => void }) {
  const t = useTexts()
  return (
    <header className="px-16 pb-24">
      <div className="flex items-center gap-20">
        <img src={reading} alt="" className="w-112" />
        <div>
          <h2 className="text-26 font-bold">
            궁합 <span className="text-20 text-primary">宮合</span>
          </h2>
          <p className="text-grey-700">Goong-Hap</p>
          <button
            type="button"
            onClick={() => void show(goonghapIntroDialog())}
            className="press tap-44 mt-8 rounded-full bg-primary/10 px-12 py-6 text-12 font-semibold text-primary"
          >
            ✨ {t.whatIsGoonghap}
          </button>
        </div>
      </div>
      <QuorviActionButton label={t.viewNewGoonghap} icon={<PlusIcon />} onPressed={onNew} className="mt-24 w-full" />
    </header>
  )
}
