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
  /** What the picture shows. */
  readonly boundary: RefObject<HTMLElement | null>
  /** Runs before the capture, which leaves the page a moment to lay itself out for it. */
  readonly onStart?: () => void
  readonly onEnd?: () => void
}

interface Share extends Capture {
  readonly title: string
  /** Under what the link service keeps the link. */
  readonly linkTitle: string
  readonly hashtags: string
  /** The long link; a short one is made of it when the link service answers. */
  readonly link: string
}

const LAYOUT_MILLISECONDS = 300
const once = ignoreWhileRunning()

/** Answers whether the picture went out. A closed share sheet is no failure and says nothing. */
export const shareCapturedImage = ({ title, linkTitle, hashtags, link, ...capture }: Share) =>
  withCapture(capture, texts().errorOccurred, () => {
    // Made while the picture is.
    const shortLink = shortLinkOr(link, async () =>
      (await import('#/platform/links/short-links')).createBranchLink(linkTitle, link),
    )
    return async (file) => {
      // The spaces at the end keep the link apart from what some applications write behind it.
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

/** `begin` runs when the capture does and answers what is done with the picture. */
function withCapture(
  capture: Capture,
  failure: string,
  begin: () => (picture: Blob) => Promise<boolean>,
): Promise<boolean> {
  const { boundary, onStart, onEnd } = capture
  return once(async () => {
    let message = texts().captureFailed
    try {
      onStart?.()
      const use = begin()
      await pause(LAYOUT_MILLISECONDS)
      if (!boundary.current) throw new Error('Nothing to capture is on the page')
      const picture = await captureElement(boundary.current)
      message = failure
      return await use(picture)
    } catch (error) {
      logger.error('A picture of the page could not be passed on', error)
      void showSimpleDialog({ type: 'error', content: message })
      return false
    } finally {
      onEnd?.()
    }
  })
}
