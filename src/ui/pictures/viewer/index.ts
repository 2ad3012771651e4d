import { fullScreenPage, show } from '#/navigation'

export interface PictureViewerProps {
  /** As the backend gives them. */
  readonly pictures: readonly string[]
  /** The place of the one to begin with. */
  readonly first?: number
  readonly ground?: 'black' | 'gradient'
}

const pictureViewer = fullScreenPage<PictureViewerProps>('PictureViewer', () =>
  import('./PictureViewer').then((module) => module.PictureViewer),
)

/** Pictures over the whole screen, one at a time, to be zoomed and swiped. */
export const showPictures = (viewer: PictureViewerProps): Promise<void> => show(pictureViewer(viewer))
