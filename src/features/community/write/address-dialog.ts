import { overlay, show } from '#/navigation'

const addressDialog = overlay<{ title: string }, string>('AddressDialog', () =>
  import('./AddressDialog').then((module) => module.AddressDialog),
)

/** Asks for the address of a page or a video; none when the person changes their mind. */
export const askForAddress = (title: string) => show(addressDialog({ title }))
