/** `canvas.toBlob` as a promise. */
export const toBlob = (canvas: HTMLCanvasElement, type: 'image/png' | 'image/jpeg', quality?: number): Promise<Blob> =>
  new Promise((resolve, reject) => {
    // The callback receives null if encoding fails, for example when the canvas has no width.
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('Encoding the canvas failed'))), type, quality)
  })
