import { overlay, show } from '#/navigation'

export interface TakenPhoto {
  readonly photo: Blob
  /** Where the browser finds it. */
  readonly address: string
}

const photoDialog = overlay<TakenPhoto>('PhotoDialog', () =>
  import('./PhotoDialog').then((module) => module.PhotoDialog),
)

/** Shows a photograph that was taken, to be kept or forgotten. */
export async function showPhoto(photo: Blob): Promise<void> {
  const address = URL.createObjectURL(photo)
  await show(photoDialog({ photo, address }))
  URL.revokeObjectURL(address)
}
