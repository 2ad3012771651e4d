/*
 * Plays one video on a black page with a back button. The state starts as loading, and the video
 * element's own events lead it to ready or failed.
 */
import { useState } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { IconButton } from '#/ui/controls/IconButton'
import { BackIcon } from '#/ui/icons'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

export function QnaVideoPlayerPage({ url }: { url: string }) {
  const t = useTexts()
  const { close } = useOverlay()
  // Loaded metadata ends the loading state and turns on the controls. An error replaces the player
  // with a text, even after ready, and as the video element is gone then, nothing leads back from
  // failed.
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>('loading')
  return (
    <div className="flex h-full flex-col bg-black pt-safe-0 pb-safe-16 text-white">
      <IconButton icon={BackIcon} label={t.back} onPressed={close} className="m-4" />
      <div className="relative grid min-h-0 grow place-items-center">
        {state === 'failed' ? (
          <p>{t.errorOccurred}</p>
        ) : (
          // The phone pauses other apps' sound only for a video that starts after a tap, such as the one on its preview.
          <video
            src={url}
            controls={state === 'ready'}
            autoPlay
            playsInline
            onLoadedMetadata={() => setState('ready')}
            onError={() => setState('failed')}
            className="size-full object-contain"
          />
        )}
        {state === 'loading' && (
          <div className="absolute">
            <MediumPulseLoadingIndicator />
          </div>
        )}
      </div>
    </div>
  )
}
