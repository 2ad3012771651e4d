import { overlay, show } from '#/navigation'

const urlDialog = overlay<{ title: string }, string>('UrlDialog', () =>
  import('./UrlDialog').then((module) => module.UrlDialog),
)

/** Resolves to undefined if the user closes the dialog. */
export const askForUrl = (title: string) => show(urlDialog({ title }))
