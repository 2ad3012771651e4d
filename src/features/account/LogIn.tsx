import { useTexts } from '#/l10n'
import { show, signUpScreen } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'

const logIn = () => void show(signUpScreen())

/** In the place of what a page knows of the person, while nobody is signed in. */
export const LogInButton = () => (
  <button
    type="button"
    onClick={logIn}
    className="press min-h-48 w-full rounded-12 text-16 font-semibold text-accessible-primary inset-ring-1 inset-ring-grey-200"
  >
    {useTexts().logIn}
  </button>
)

/** In the place of what belongs to the person alone. */
export function LoginRequired() {
  const t = useTexts()
  return <EmptyView message={t.loginRequired} action={{ label: t.logIn, onPressed: logIn }} />
}
