/*
 * Defines a full-screen page for one video URL and loads its component through a dynamic import.
 */
import { fullScreenPage } from '#/navigation'

export const qnaVideoPlayerPage = fullScreenPage<{ url: string }>('QnaVideoPlayerPage', () =>
  import('./QnaVideoPlayerPage').then((module) => module.QnaVideoPlayerPage),
)
