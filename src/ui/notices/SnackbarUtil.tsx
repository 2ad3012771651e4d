import type { SnackType } from '#/models/enumerations'

import { addLayer } from './layers'
import { Snackbar } from './Snackbar'

const shownFor = 2_400

let removeLast = () => {}

/** Tells a person something in passing, from any code; a new message takes the place of the last one at once. */
function showSnackbar(message: string, type: SnackType): void {
  removeLast()
  const remove = addLayer(<Snackbar message={message} type={type} />)
  removeLast = remove
  setTimeout(remove, shownFor)
}

export const SnackbarUtil = {
  showSnackbar,
  showErrorSnackbar: (message: string) => showSnackbar(message, 'error'),
  showInfoSnackbar: (message: string) => showSnackbar(message, 'info'),
  showSuccessSnackbar: (message: string) => showSnackbar(message, 'success'),
  showWarningSnackbar: (message: string) => showSnackbar(message, 'warning'),
}
