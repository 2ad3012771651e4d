/*
 * Tables of inputs and results pin down how large an image is requested, in which quality and from
 * which URL. The retry tests first record loads and then ask for a decision, so they rely on a
 * history that outlives single calls. Nothing here clears it: a new test needs its own URLs and
 * hosts.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'

import { imageQuality, targetPixelSize } from './image-size'
import { resolveImageUrl } from './image-url'
import { shouldRequestCors, recordFailure, recordSuccess, retryDelay, shouldRetry } from './load-history'

describe('the requested size', () => {
  // At ratio 3 a width of 72 becomes 180, a factor of 2.5. 5000 by 100 shrinks to 2000 by 40,
  // which keeps the proportions. Zero and negative sides are left out.
  it.each([
    [3, { width: 72, height: 72 }, { width: 180, height: 180 }, 85],
    [2, { width: 400, height: 300 }, { width: 880, height: 660 }, 80],
    [2.5, { width: 1080, height: 1920 }, { width: 1060, height: 1885 }, 80],
    [1, { width: 5000, height: 100 }, { width: 2000, height: 40 }, 80],
    [3, { height: 600 }, { height: 1500 }, 80],
    [3, { width: 1000, maxResolutionMultiplierCap: 1 }, { width: 1000 }, 80],
    [
      3,
      { width: 39, height: 39, maxResolutionMultiplierCap: 2, maxQualityOverride: 55 },
      { width: 78, height: 78 },
      55,
    ],
    [3, { width: 0, height: -5 }, {}, 80],
    [Number.NaN, { width: 100, maxResolutionMultiplierCap: 0 }, { width: 110 }, 85],
  ])('at pixel ratio %s, %o requests %o in quality %i', (pixelRatio, sizing, pixels, quality) => {
    expect(targetPixelSize(sizing, pixelRatio)).toEqual(pixels)
    expect(imageQuality('/artist/7.png', sizing)).toBe(quality)
  })

  it('animated images of any size have a lower quality', () => {
    // The path decides, in any letter case, and not the query that ends in `.png`.
    expect(imageQuality('/a/WAVE.GIF?v=1.png', { width: 100, height: 100 })).toBe(80)
  })
})

describe('image URLs', () => {
  const cdn = 'https://cdn.test/media'
  // On the host and port of the CDN the old query is replaced, so `w=10` and `token=x` disappear.
  // Another port or host keeps its query.
  it.each([
    ['/artist/7.png', `${cdn}/artist/7.png?q=85&w=180`],
    [' artist/7.png ', `${cdn}/artist/7.png?q=85&w=180`],
    ['https://CDN.test.:443/media/7.png?w=10&token=x', 'https://cdn.test./media/7.png?q=85&w=180'],
    ['//cdn.test/7.png', 'https://cdn.test/7.png?q=85&w=180'],
    ['https://cdn.test:8443/7.png?w=10', 'https://cdn.test:8443/7.png?w=10'],
    ['https://other.test/a.png?s=1', 'https://other.test/a.png?s=1'],
    ['//other.test/a.png', 'https://other.test/a.png'],
  ])('%s becomes %s', (url, resolved) => {
    expect(resolveImageUrl(url, cdn, { quality: 85, width: 180 })).toBe(resolved)
  })
})

describe('retries', () => {
  afterEach(() => vi.useRealTimers())

  it('wait longer each time, at most 30 seconds', () => {
    // Each delay is 1.5 times the last, rounded down: 750, 1125, 1687.5. The eleventh would be
    // 43248 and is cut to 30000.
    expect([1, 2, 3, 10, 11].map(retryDelay)).toEqual([750, 1125, 1687, 28832, 30000])
  })

  it('stop for two hours after 15 failures of a URL', () => {
    vi.useFakeTimers()
    const failTimes = (times: number) => Array.from({ length: times }, () => recordFailure('bad'))
    failTimes(14)
    expect(shouldRetry(0, 2, 'bad')).toBe(true)
    // Two retries of two are used up, whatever the history says.
    expect(shouldRetry(2, 2, 'bad')).toBe(false)
    failTimes(1)
    expect(shouldRetry(0, 2, 'bad')).toBe(false)
    expect(shouldRetry(0, 2, 'good')).toBe(true)
    vi.advanceTimersByTime(2 * 3600 * 1000)
    expect(shouldRetry(0, 2, 'bad')).toBe(true)
  })

  it('use CORS unless the images of a host have loaded only without it', () => {
    recordSuccess('https://closed.test/1.png', false)
    recordSuccess('https://open.test/1.png', true)
    recordSuccess('https://open.test/2.png', false)
    const hosts = ['closed', 'open', 'new']
    // One load with CORS is enough for `open`, although a later one went without.
    expect(hosts.map((host) => shouldRequestCors(`https://${host}.test/3.png`))).toEqual([false, true, true])
  })
})
