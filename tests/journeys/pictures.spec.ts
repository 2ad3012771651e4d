/*
 * Checks pictures from two sides: those saved from a gallery, and those taken with the camera. The
 * browser gets a fake camera that plays a generated video, so the test knows which side of the
 * photo must be bright. The last test replaces `getUserMedia` instead, to decide itself when the
 * camera starts.
 */
import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, signInBeforeStart, test, type Page } from './journey'

/** Writes a video for the fake camera and returns its path. Its only frame is black on the left and white on the right. */
function writeCameraVideo(): string {
  const [width, height] = [64, 64]
  // Goes through the pixels row by row. Index 70 is column 6 of the second row, which is less than
  // 32 and therefore dark.
  const brightness = Buffer.from(
    Array.from({ length: width * height }, (_, index) => (index % width < width / 2 ? 16 : 235)),
  )
  // The process id keeps parallel workers from overwriting each other's file.
  const path = join(tmpdir(), `quorvi-scene-${process.pid}.y4m`)
  const head = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  // The brightness takes 4096 bytes. Two color planes of 32 by 32 follow, 2048 bytes together, and
  // 128 means no color.
  writeFileSync(path, Buffer.concat([Buffer.from(head), brightness, Buffer.alloc((width * height) / 2, 128)]))
  // An exit handler cannot wait for asynchronous work, so the file is removed synchronously.
  process.once('exit', () => rmSync(path, { force: true }))
  return path
}

// The video is written while this module loads, because its path must be known before the browser
// starts.
test.use({
  launchOptions: {
    executablePath: process.env.JOURNEYS_BROWSER,
    args: ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${writeCameraVideo()}`],
  },
})

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Returns the brightness of the photo in its upper left and right corner, from 0 to 255. */
const upperCorners = (page: Page) =>
  page.getByRole('img', { name: '사진' }).evaluate((image: HTMLImageElement) => {
    const context = new OffscreenCanvas(image.naturalWidth, image.naturalHeight).getContext('2d')!
    context.drawImage(image, 0, 0)
    // Reads one pixel near each side, at x = 10 and x = 630 for a photo 640 pixels wide. The
    // picture is gray, so its red value serves as the brightness.
    return [10, image.naturalWidth - 10].map((x) => context.getImageData(x, 10, 1, 1).data[0])
  })

test('the PIC portal shows the votes and galleries of an artist, and saves an image in a new album', async ({
  page,
  world,
  openApp,
}) => {
  await signInBeforeStart(page, world.address, 'admin')
  await openApp(page, { link: 'post/post-1' })
  await button(page, 'PIC').click()
  await button(page, '서하린').click()
  await button(page, '한이솔').click()
  await expect(button(page, '한이솔')).toHaveCount(1)

  await expect(page.getByRole('heading', { name: '12월 첫눈 같은 목소리' })).toBeVisible()
  await button(page, '겨울 화보 뒷이야기').click()
  await expect(page.getByRole('heading', { name: '겨울 화보 뒷이야기' })).toBeVisible()
  const article = page.getByRole('article').first()
  await article.getByRole('button', { name: '사진 1' }).click()
  await button(page, '닫기').click()

  await article.getByRole('button', { name: '라이브러리 저장' }).first().click()
  await button(page, '새 앨범 추가').click()
  await page.getByRole('textbox', { name: '앨범명' }).fill('첫눈')
  await button(page, '확인').click()
  await expect(page.getByRole('radio', { name: '첫눈' })).toBeChecked()
  await button(page, '저장').click()
  await expect(page.getByText('이미지가 저장되었습니다.')).toBeVisible()
  // Escape has to close only the dialog: the gallery behind it is still expected below.
  await page.keyboard.press('Escape')
  await expect(button(page, '저장')).toBeHidden()
  await expect(page.getByRole('heading', { name: '겨울 화보 뒷이야기' })).toBeVisible()
})

test('a photo with an artist is mirrored like the camera preview, and can be saved', async ({
  page,
  context,
  openApp,
}) => {
  await openApp(page, { link: 'pic-camera' })
  await expect(page.getByText('휴대폰 설정에서 카메라 사용을 허용해 주세요.')).toBeVisible()
  // Granted only after the message has appeared, so that the retry is tested too.
  await context.grantPermissions(['camera'])
  await button(page, '재시도').click()
  await button(page, '사진 찍기').click()
  await expect(page.getByRole('dialog').getByRole('timer')).toBeVisible()
  await expect(page.getByRole('heading', { name: '찰칵! 완성됐어요' })).toBeVisible()
  const [left, right] = await upperCorners(page)
  // The video is dark on the left, so a bright left corner shows that the photo is mirrored.
  expect(left).toBeGreaterThan(200)
  expect(right).toBeLessThan(50)

  const file = page.waitForEvent('download')
  await button(page, '갤러리에 저장').click()
  expect((await file).suggestedFilename()).toMatch(/^captured_image_\d+\.png$/)
})

test('a camera that starts after the user has left its page is stopped', async ({ page, openApp }) => {
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      const stream = document.createElement('canvas').captureStream()
      // Published before the wait, so that the test can read the state of the track while the
      // application is still waiting for the camera.
      Object.assign(globalThis, { track: stream.getVideoTracks()[0] })
      // Stays pending until the test calls `start`, like a camera that is slow to start.
      await new Promise((resolve) => Object.assign(globalThis, { start: resolve }))
      return stream
    }
  })
  const state = () => page.evaluate(() => (globalThis as { track?: MediaStreamTrack }).track?.readyState)
  await openApp(page, { link: 'pic-camera' })
  await expect.poll(state).toBe('live')
  await button(page, '닫기').click()
  // The page must be gone before the camera starts, or the test would cover the ordinary case.
  await expect(button(page, '닫기')).toBeHidden()
  await page.evaluate(() => (globalThis as unknown as { start: () => void }).start())
  await expect.poll(state).toBe('ended')
})
