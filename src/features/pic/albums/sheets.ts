import { overlay } from '#/navigation'

export const albumSheet = overlay<{ imageId: number }>('AlbumList', () =>
  import('./AlbumList').then((module) => module.AlbumList),
)

/** Answers the name that the person has given. */
export const newAlbumDialog = overlay<Record<never, never>, string>('NewAlbumDialog', () =>
  import('./NewAlbumDialog').then((module) => module.NewAlbumDialog),
)
