import { fullScreenPage, show } from '#/navigation'

export interface PictureViewerProps {
  /** As stored in the backend: paths or URLs. */
  readonly pictures: readonly string[]
  /** The index of the image that is shown first. */
  readonly first?: number
  readonly background?: 'black' | 'gradient'
}

const pictureViewer = fullScreenPage<PictureViewerProps>('PictureViewer', () =>
  import('./PictureViewer').then((module) => module.PictureViewer),
)

/** Shows images on the full screen, one at a time. The user can zoom and swipe. */
export const showPictures = (viewer: PictureViewerProps): Promise<void> => show(pictureViewer(viewer))
