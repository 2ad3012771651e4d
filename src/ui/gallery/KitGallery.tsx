/*
 * Puts the samples on one page, with chips at the top for the language and for the paged list. The
 * samples open real overlays and snackbars, so the page mounts both hosts itself, after its
 * content.
 */
import { useState } from 'react'

import { setLanguage, useLocale, useTexts } from '#/l10n'
import { OverlayHost, useHasNoOverlay } from '#/navigation'

import { QuorviFilterChip } from '../controls/FilterChip'
import { TopLayerHost } from '../feedback/top-layer'
import { ControlSamples } from './ControlSamples'
import { ListSample } from './ListSample'
import { OverlaySamples } from './OverlaySamples'
import { PictureSamples } from './PictureSamples'
import { ThemeSamples } from './ThemeSamples'

/** For developers: shows the components of `src/ui` in all their states. */
export function KitGallery() {
  const t = useTexts()
  const locale = useLocale()
  // Switching unmounts the other view, so the local state of its samples starts afresh.
  const [isList, setList] = useState(false)
  // The page is inert while an overlay is open. Both hosts stay outside that element, or the
  // dialogs would be inert too. `ListSample` is rendered without the scrolling column that wraps
  // the other samples.
  return (
    <>
      <div inert={!useHasNoOverlay()} className="mx-auto flex h-dvh max-w-[600px] flex-col bg-white">
        <nav className="flex flex-wrap gap-8 p-16 pt-safe-16">
          <QuorviFilterChip label="한국어" selected={locale === 'ko'} onSelected={() => void setLanguage('ko')} />
          <QuorviFilterChip label="English" selected={locale === 'en'} onSelected={() => void setLanguage('en')} />
          <QuorviFilterChip label="PagedList" selected={isList} onSelected={() => setList(!isList)} />
        </nav>
        <main className="min-h-0 grow">
          <h1 className="sr-only">Quorvi</h1>
          {isList ? (
            <ListSample />
          ) : (
            <div className="flex h-full flex-col gap-24 overflow-y-auto pb-safe-24">
              <ThemeSamples text={t.starCandy} />
              <ControlSamples />
              <PictureSamples />
              <OverlaySamples />
            </div>
          )}
        </main>
      </div>
      <OverlayHost />
      <TopLayerHost />
    </>
  )
}
