/*
 * Shares a picture through the Web Share API, or in a panel of the app if the browser cannot share
 * it, and saves images as downloads.
 */
import type { ShareService } from './share-service'

async function save(file: Blob, name: string): Promise<void> {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = `${name}.png`
  link.click()
  // The browser reads the object URL after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

export const service: ShareService = {
  async share(picture) {
    const { file, subject, text } = picture
    const data = { title: subject, text, files: [new File([file], 'quorvi.png', { type: file.type })] }
    // Browsers without `canShare` give undefined here and get the panel too.
    if (!navigator.canShare?.(data)) {
      const { showSharePanel } = await import('#/app/simulators/share')
      return showSharePanel(picture)
    }
    try {
      await navigator.share(data)
      return true
    } catch (error) {
      // Closing the share sheet rejects with an AbortError, which is an answer of the user and no
      // failure.
      if (error instanceof DOMException && error.name === 'AbortError') return false
      throw error
    }
  },
  save,
}
