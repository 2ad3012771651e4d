import { fullScreenPage } from '#/navigation'

/** Plays a film over the whole screen. */
export const qnaVideoPlayerPage = fullScreenPage<{ address: string }>('QnaVideoPlayerPage', () =>
  import('./QnaVideoPlayerPage').then((module) => module.QnaVideoPlayerPage),
)
