/*
 * Draws the tabs of the current portal as a bar floating above the bottom edge. The tabs and the
 * selected index both derive from the `navigation` passed in, so the bar matches the page that the
 * caller is showing.
 */
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import { bottomIndexOf, screenInfoMap, setBottomNavigationIndex, type Navigation } from '#/navigation'
import { bottomIcons } from '#/ui/icons'

export function BottomNavigationBar({ navigation }: { navigation: Navigation }) {
  const t = useTexts()
  const selected = bottomIndexOf(navigation)
  const { bottomNavigationItems, isLight } = screenInfoMap[navigation.portalType]
  // The login is checked at the time of the tap. Without one the dialog opens and the selected tab
  // stays as it is.
  const choose = (index: number, needLogin = false) => {
    if (needLogin && !isLoggedIn()) void showRequireLoginDialog()
    else setBottomNavigationIndex(index)
  }
  return (
    <nav className="absolute inset-x-16 bottom-[calc(--spacing(16)+env(safe-area-inset-bottom))] flex h-52 justify-around rounded-26 bg-(--portal) shadow-bar">
      {bottomNavigationItems.map(({ title, icon, needLogin }, index) => {
        const Icon = bottomIcons[icon]
        // The colours depend on `aria-current` being present at all, so other tabs must leave it
        // undefined; "false" would match too.
        const isSelected = index === selected
        return (
          <button
            key={title}
            type="button"
            aria-label={t[title]}
            aria-current={isSelected ? 'page' : undefined}
            className={`tap-44 grid h-full min-w-52 place-items-center ${isLight ? 'text-grey-600 aria-[current]:text-black' : 'text-white/75 aria-[current]:text-white'}`}
            onClick={() => choose(index, needLogin)}
          >
            <Icon className="size-24" strokeWidth={isSelected ? 2.4 : 1.9} />
          </button>
        )
      })}
    </nav>
  )
}
