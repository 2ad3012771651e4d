import { Snackbar, type SnackType } from './Snackbar'
import { addTopLayer } from './top-layer'

const shownFor = 2_400

let removeLast = () => {}

interface Place {
  /** Where what has just changed stands at the bottom. */
  readonly isAtTop?: boolean
}

/** Tells a person something in passing, from any code; a new message takes the place of the last one at once. */
function showSnackbar(message: string, type: SnackType, { isAtTop = false }: Place = {}): void {
  removeLast()
  const remove = addTopLayer(<Snackbar message={message} type={type} isAtTop={isAtTop} />)
  removeLast = remove
  setTimeout(remove, shownFor)
}

export const SnackbarUtil = {
  showSnackbar,
  showErrorSnackbar: (message: string) => showSnackbar(message, 'error'),
  showInfoSnackbar: (message: string) => showSnackbar(message, 'info'),
  showSuccessSnackbar: (message: string, place?: Place) => showSnackbar(message, 'success', place),
  showWarningSnackbar: (message: string) => showSnackbar(message, 'warning'),
}
