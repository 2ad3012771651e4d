import { overlay, show } from '#/navigation'

export interface TakenPhoto {
  readonly photo: Blob
  /** The object URL of the photo. */
  readonly url: string
}

const photoDialog = overlay<TakenPhoto>('PhotoDialog', () =>
  import('./PhotoDialog').then((module) => module.PhotoDialog),
)

/** Shows the photo and offers to save it. */
export async function showPhoto(photo: Blob): Promise<void> {
  const url = URL.createObjectURL(photo)
  await show(photoDialog({ photo, url }))
  URL.revokeObjectURL(url)
}
