import type { RefObject } from 'react'

import { now } from '#/core/date-time'
import { ignoreWhileRunning } from '#/core/ignore-while-running'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { texts } from '#/l10n'
import { saveToGallery, share } from '#/platform/share'
import { showSimpleDialog } from '#/ui/dialogs'

import { captureElement } from './capture-element'
import { shortLinkOr } from './short-link-or'

interface Capture {
  /** The element to capture. */
  readonly boundary: RefObject<HTMLElement | null>
  /** Called before the capture, which then waits until the page is rendered again. */
  readonly onStart?: () => void
  readonly onEnd?: () => void
}

interface Share extends Capture {
  readonly title: string
  /** The title of the link in the link service. */
  readonly linkTitle: string
  readonly hashtags: string
  /** The long link. It is shortened if the link service responds. */
  readonly link: string
}

/** In milliseconds. */
const LAYOUT_DELAY = 300
const once = ignoreWhileRunning()

/** Resolves to whether the image was shared. Closing the share sheet is no error: no message is shown. */
export const shareCapturedImage = ({ title, linkTitle, hashtags, link, ...capture }: Share) =>
  withCapture(capture, texts().errorOccurred, () => {
    // Requested during the capture.
    const shortLink = shortLinkOr(link, async () =>
      (await import('#/platform/links/short-links')).createBranchLink(linkTitle, link),
    )
    return async (file) => {
      // The spaces at the end separate the link from text that some apps append.
      const text = `${title}\n ${hashtags} ${await shortLink}     `
      return share({ file, subject: title, text })
    }
  })

export const saveCapturedImageToGallery = (capture: Capture) =>
  withCapture(capture, texts().saveImageFailed, () => async (picture) => {
    await saveToGallery(picture, `goonghap_result_${Math.trunc(now().micros / 1000)}`)
    void showSimpleDialog({ content: texts().imageSaved })
    return true
  })

/** `prepare` is called before the capture and returns the function that handles the image. */
function withCapture(
  capture: Capture,
  failureMessage: string,
  prepare: () => (picture: Blob) => Promise<boolean>,
): Promise<boolean> {
  const { boundary, onStart, onEnd } = capture
  return once(async () => {
    let message = texts().captureFailed
    try {
      onStart?.()
      const handleImage = prepare()
      await pause(LAYOUT_DELAY)
      if (!boundary.current) throw new Error('The element to capture is not mounted')
      const picture = await captureElement(boundary.current)
      message = failureMessage
      return await handleImage(picture)
    } catch (error) {
      logger.error('Capturing, saving or sharing an image failed', error)
      void showSimpleDialog({ type: 'error', content: message })
      return false
    } finally {
      onEnd?.()
    }
  })
}
