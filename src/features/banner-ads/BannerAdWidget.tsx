import { useEffect, useRef, useState } from 'react'

import { ConfigService } from '#/backend/remote-config'
import { isInstalled, runWithAdRequestGate, type BannerSize } from '#/platform/adverts'
import { platform } from '#/platform/runtime'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { showBannerWithRetry } from './banner-retry'

/** In CSS pixels. An ad has the same size on all phones. */
const sizes = {
  VOTE_DETAIL: { width: 320, height: 100 },
  GOONGHAP_LOADING_TOP: { width: 320, height: 100 },
  GOONGHAP_LOADING_BOTTOM: { width: 320, height: 100 },
  POSTVIEW_TOP: { width: 468, height: 60 },
  POSTVIEW_BOTTOM: { width: 300, height: 250 },
} as const satisfies Record<string, BannerSize>

type Placement = keyof typeof sizes

/** Used if the screen is too narrow for the size of the placement: ad networks do not show a banner that is cut off. */
const phoneSize: BannerSize = { width: 320, height: 50 }

const sizeOf = (placement: Placement): BannerSize =>
  sizes[placement].width <= Math.max(innerWidth, phoneSize.width) ? sizes[placement] : phoneSize

async function showBanner(placement: Placement, size: BannerSize, container: HTMLElement): Promise<() => void> {
  const unitId = await ConfigService.getConfig(`ADMOB_${platform() === 'ios' ? 'IOS' : 'ANDROID'}_${placement}`)
  if (!unitId) throw new Error('Ad unit ID is null')
  return runWithAdRequestGate((admob) => admob.showBanner(unitId, size, container))
}

interface BannerAdWidgetProps {
  readonly placement: Placement
  /** For the margins. */
  readonly className?: string
}

/** Takes the same space whether an ad loads or not. */
export function BannerAdWidget({ placement, className = '' }: BannerAdWidgetProps) {
  const container = useRef<HTMLDivElement>(null)
  const [size] = useState(() => sizeOf(placement))
  const [isLoading, setLoading] = useState(true)
  useEffect(() => {
    const element = container.current
    return element ? showBannerWithRetry(() => showBanner(placement, size, element), setLoading) : undefined
  }, [placement, size])
  if (!isInstalled('admob')) return null
  return (
    // The margins are negative if the column of text is narrower than the ad.
    <div style={{ ...size, marginInline: `calc((100% - ${size.width}px) / 2)` }} className={`relative ${className}`}>
      <div ref={container} className="absolute inset-0" />
      {isLoading && (
        <div className="absolute inset-0 grid animate-appear place-items-center [animation-delay:1s]">
          <MediumPulseLoadingIndicator />
        </div>
      )}
    </div>
  )
}
