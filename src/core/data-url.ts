/** Encodes a file as a `data:` URL, the form in which native plug-ins take files. */
export const toDataUrl = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error ?? new Error('Reading the file failed')))
    reader.readAsDataURL(file)
  })

export const toBase64 = async (file: Blob): Promise<string> => (await toDataUrl(file)).replace(/^.*,/, '')
