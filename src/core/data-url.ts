/** A file as a text, in which the phone's own side takes it. */
export const toDataUrl = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error ?? new Error('The file could not be read')))
    reader.readAsDataURL(file)
  })

/** The same without what says its kind: Base64. */
export const toBase64 = async (file: Blob): Promise<string> => (await toDataUrl(file)).replace(/^.*,/, '')
