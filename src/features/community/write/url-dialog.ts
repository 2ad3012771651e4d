import { overlay, show } from '#/navigation'

const urlDialog = overlay<{ title: string }, string>('UrlDialog', () =>
  import('./UrlDialog').then((module) => module.UrlDialog),
)

/** Asks for the address of a page or a video; none when the person changes their mind. */
export const askForUrl = (title: string) => show(urlDialog({ title }))
