import { useEffect, useRef, useState } from 'react'

import { ConfigService } from '#/backend/remote-config'
import { isInstalled, runWithAdRequestGate, type BannerSize } from '#/platform/adverts'
import { platform } from '#/platform/runtime'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { showBannerWithRetry } from './banner-retry'

/** Every place for a banner, with its size in pixels: a banner does not grow with the phone. */
const sizes = {
  VOTE_DETAIL: { width: 320, height: 100 },
  GOONGHAP_LOADING_TOP: { width: 320, height: 100 },
  GOONGHAP_LOADING_BOTTOM: { width: 320, height: 100 },
  POSTVIEW_TOP: { width: 468, height: 60 },
  POSTVIEW_BOTTOM: { width: 300, height: 250 },
} as const satisfies Record<string, BannerSize>

type Placement = keyof typeof sizes

/** Takes the place of what the screen is too narrow for: networks show no banner that cannot be seen whole. */
const phoneSize: BannerSize = { width: 320, height: 50 }

const sizeOf = (placement: Placement): BannerSize =>
  sizes[placement].width <= Math.max(innerWidth, phoneSize.width) ? sizes[placement] : phoneSize

async function showBanner(placement: Placement, size: BannerSize, place: HTMLElement): Promise<() => void> {
  const unitId = await ConfigService.getConfig(`ADMOB_${platform() === 'ios' ? 'IOS' : 'ANDROID'}_${placement}`)
  if (!unitId) throw new Error('Ad unit ID is null')
  return runWithAdRequestGate((admob) => admob.showBanner(unitId, size, place))
}

interface BannerAdWidgetProps {
  readonly placement: Placement
  /** Margins. */
  readonly className?: string
}

/** A banner advert. Its place stays as it is, whether one comes or not. */
export function BannerAdWidget({ placement, className = '' }: BannerAdWidgetProps) {
  const place = useRef<HTMLDivElement>(null)
  const [size] = useState(() => sizeOf(placement))
  const [isLoading, setLoading] = useState(true)
  useEffect(() => {
    const element = place.current
    return element ? showBannerWithRetry(() => showBanner(placement, size, element), setLoading) : undefined
  }, [placement, size])
  if (!isInstalled('admob')) return null
  return (
    // Where the text beside it is narrower, it reaches into the margins.
    <div style={{ ...size, marginInline: `calc((100% - ${size.width}px) / 2)` }} className={`relative ${className}`}>
      <div ref={place} className="absolute inset-0" />
      {isLoading && (
        <div className="absolute inset-0 grid animate-appear place-items-center [animation-delay:1s]">
          <MediumPulseLoadingIndicator />
        </div>
      )}
    </div>
  )
}
