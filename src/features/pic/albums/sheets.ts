import { overlay } from '#/navigation'

export const albumSheet = overlay<{ imageId: number }>('AlbumList', () =>
  import('./AlbumList').then((module) => module.AlbumList),
)

/** Resolves to the name that the user has entered. */
export const newAlbumDialog = overlay<Record<never, never>, string>('NewAlbumDialog', () =>
  import('./NewAlbumDialog').then((module) => module.NewAlbumDialog),
)
