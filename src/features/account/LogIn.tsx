import { useTexts } from '#/l10n'
import { show, signUpScreen } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'

const logIn = () => void show(signUpScreen())

/** Shown in a page's place for the user's own data while nobody is signed in. */
export const LogInButton = () => (
  <button
    type="button"
    onClick={logIn}
    className="press min-h-48 w-full rounded-12 text-16 font-semibold text-accessible-primary inset-ring-1 inset-ring-grey-200"
  >
    {useTexts().logIn}
  </button>
)

/** Shown instead of a page that needs an account. */
export function LoginRequired() {
  const t = useTexts()
  return <EmptyView message={t.loginRequired} action={{ label: t.logIn, onPressed: logIn }} />
}
