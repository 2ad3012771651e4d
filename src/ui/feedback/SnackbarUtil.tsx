import { Snackbar, type SnackType } from './Snackbar'
import { addTopLayer } from './top-layer'

/** In milliseconds, like the animation in `snackbar.css`. */
const DURATION = 2_400

let removeLast = () => {}

interface Position {
  /** For changes at the bottom of the screen, which the snackbar would cover. */
  readonly isAtTop?: boolean
}

/** Replaces the previous snackbar immediately. */
function showSnackbar(message: string, type: SnackType, { isAtTop = false }: Position = {}): void {
  removeLast()
  const remove = addTopLayer(<Snackbar message={message} type={type} isAtTop={isAtTop} />)
  removeLast = remove
  setTimeout(remove, DURATION)
}

export const SnackbarUtil = {
  showSnackbar,
  showErrorSnackbar: (message: string) => showSnackbar(message, 'error'),
  showInfoSnackbar: (message: string) => showSnackbar(message, 'info'),
  showSuccessSnackbar: (message: string, position?: Position) => showSnackbar(message, 'success', position),
  showWarningSnackbar: (message: string) => showSnackbar(message, 'warning'),
}
