/*
 * Lets the user frame a part of an image and closes the overlay with the result. The cropper and
 * the slider both drive `zoom`, and the cropper reports the selected area, which the confirm
 * button passes on to be cut out. The overlay closes with a JPEG on success, and with no value on
 * cancel, an unreadable image or a failed crop.
 */
import { useState } from 'react'
import Cropper, { type Area, type Point } from 'react-easy-crop'

import { logger } from '#/core/logger'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import type { CropProps } from '.'
import { QuorviActionButton } from '../../controls/ActionButton'
import { SnackbarUtil } from '../../feedback/SnackbarUtil'
import { cropToJpeg } from './crop-to-jpeg'

/**
 * Limits both the cropper and the slider, so that they agree on the range.
 */
const MAX_ZOOM = 3

/** The user moves and zooms the image below a frame, by touch or keyboard. */
export function CropScreen({ picture, aspect }: CropProps) {
  const t = useTexts()
  const { close } = useOverlay<Blob>()
  const [crop, setCrop] = useState<Point>({ x: 0, y: 0 })
  const [zoom, setZoom] = useState(1)
  // In pixels of the image, not of the screen. Until the cropper first reports an area, the
  // confirm button gets no handler.
  const [area, setArea] = useState<Area>()

  function handleInvalidImage() {
    SnackbarUtil.showErrorSnackbar(t.pictureUnreadable)
    close()
  }

  async function finish(selected: Area) {
    try {
      // Crops before closing, because `cropPicture` revokes the object URL once the overlay has
      // returned its result.
      close(await cropToJpeg(picture, selected))
    } catch (error) {
      logger.error('Cropping the image failed', error)
      SnackbarUtil.showErrorSnackbar(t.saveImageFailed)
      close()
    }
  }

  return (
    <div role="dialog" aria-modal aria-label={t.picture} className="flex h-full flex-col bg-black">
      <div className="relative grow">
        <Cropper
          image={picture}
          aspect={aspect}
          crop={crop}
          zoom={zoom}
          maxZoom={MAX_ZOOM}
          onCropChange={setCrop}
          onZoomChange={setZoom}
          onCropComplete={(_, pixels) => setArea(pixels)}
          mediaProps={{ onError: handleInvalidImage }}
          classes={{ mediaClassName: 'bg-white' }}
          cropperProps={{ role: 'group', 'aria-label': t.picture }}
        />
      </div>
      <input
        type="range"
        aria-label={t.zoom}
        min={1}
        max={MAX_ZOOM}
        step={0.1}
        value={zoom}
        onChange={({ target }) => setZoom(target.valueAsNumber)}
        className="mx-24 mt-8 h-44 shrink-0 accent-white"
      />
      <div className="flex shrink-0 gap-8 px-16 pt-8 pb-safe-16">
        <QuorviActionButton variant="secondary" label={t.cancel} onPressed={() => close()} className="flex-1" />
        <QuorviActionButton label={t.confirm} onPressed={area && (() => void finish(area))} className="flex-1" />
      </div>
    </div>
  )
}
